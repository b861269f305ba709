import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { isKnownTo } from '#core/network/network-errors.ts'
import { getFromNode, postSigned } from '../node/ask-node.ts'

/** A node checks signature, number, time and fee before it takes a transaction. */
export async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    const bytes = hexToBytes(signed)
    return (await postSigned<{ hash: string }>(context, '/transactions', bytes)).hash
  } catch (thrown) {
    const { message } = toError(thrown)
    if (message.includes('TRANSACTION_EXPIRED')) throw new TransactionExpired(message)
    if (message.includes('SEQUENCE_NUMBER_TOO_OLD')) throw new UsedNonceError(message)
    throw thrown
  }
}

/** Also finds one that still waits for its block. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  return isKnownTo(getFromNode(context, `/transactions/by_hash/${hash}`), hash)
}

const USER_TRANSACTION = 0

export function hashTransaction(signed: string): string {
  const prefix = sha3_256(utf8ToBytes('APTOS::Transaction'))
  const bytes = concatBytes(prefix, Uint8Array.of(USER_TRANSACTION), hexToBytes(signed))
  return `0x${bytesToHex(sha3_256(bytes))}`
}
