import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { InvalidTransactionError } from '#core/errors/coin-errors.ts'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { submitOnboarding, submitTransaction } from '../node/gateway.ts'
import { hashPrepared } from './hash-prepared.ts'
import { readPreparedTransaction } from './prepared-transaction.ts'
import { hashOnboarding, readOnboarding } from './topology.ts'

type Combined = { serialized: string; signature: string }

/** Between a signature and the party that it is for. */
export const PARTY_MARK = '__PARTY__'

function hashCrafted(crafted: string): Uint8Array {
  const onboarding = readOnboarding(crafted)
  return onboarding ? hashOnboarding(onboarding) : hashPrepared(readPreparedTransaction(crafted))
}

/** A signature of anything else than what was checked must not leave the wallet. */
export function combine(
  serialized: string,
  signatures: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  const signature = takeOnlySignature('Canton', signatures)
  const [signed = ''] = signature.split(PARTY_MARK)
  if (pubkey && !isSigned(signed, hashCrafted(serialized), pubkey)) {
    throw new InvalidTransactionError('The device has signed something else')
  }
  return JSON.stringify({ serialized, signature } satisfies Combined)
}

function isSigned(signature: string, hash: Uint8Array, publicKey: string): boolean {
  try {
    return ed25519.verify(hexToBytes(signature), hash, hexToBytes(publicKey))
  } catch {
    return false
  }
}

/** The ledger's own name for it comes only later, so what was signed gives the name. */
export const hashSigned = (combined: string): string =>
  bytesToHex(hashCrafted((JSON.parse(combined) as Combined).serialized))

export async function broadcast(context: CoinApiContext, combined: string): Promise<string> {
  const { serialized, signature: marked }: Combined = JSON.parse(combined)
  const [signature = '', party = ''] = marked.split(PARTY_MARK)
  const onboarding = readOnboarding(serialized)
  if (onboarding) {
    await submitOnboarding(context, party, { ...onboarding, signature })
  } else {
    const { update_id } = await submitTransaction(context, party, { serialized, signature })
    if (!update_id) throw new UnexpectedHttpAnswer('The service does not name the transaction')
  }
  return hashSigned(combined)
}
