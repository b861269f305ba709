import {
  AccountAddress,
  ChainId,
  Deserializer,
  Ed25519PublicKey,
  Ed25519Signature,
  EntryFunction,
  parseTypeTag,
  RawTransaction,
  SignedTransaction,
  TransactionAuthenticatorEd25519,
  TransactionPayloadEntryFunction,
  U64,
} from '@aptos-labs/ts-sdk'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { DEFAULT_GAS_PRICE, type Gas, readGas } from '../gas.ts'
import { APT, getFromNode, getSequence } from '../node/ask-node.ts'
import { getChainId } from '../node/networks.ts'

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const raw = await buildRawTransaction(context, intent, readGas(customFees))
  return { transaction: bytesToHex(raw.bcsToBytes()) }
}

/** Seconds. People read before they sign; nodes keep nothing that waits longer. */
export const TIME_TO_SIGN = 600

export async function buildRawTransaction(
  context: CoinApiContext,
  intent: Intent,
  { maxGas, gasPrice }: Gas,
): Promise<RawTransaction> {
  const { sender, sequence } = intent
  const [next, { ledger_timestamp: now }] = await Promise.all([
    sequence ?? getSequence(context, sender),
    getFromNode<{ ledger_timestamp: string }>(context, ''),
  ])
  return new RawTransaction(
    AccountAddress.from(sender),
    next,
    new TransactionPayloadEntryFunction(buildPayload(intent)),
    maxGas,
    gasPrice || DEFAULT_GAS_PRICE,
    BigInt(chooseEnd(Number(now) / 1_000_000)),
    new ChainId(getChainId(context.currencyId)),
  )
}

const DAY = 24 * 60 * 60

/** The node's clock counts, since the user's may be wrong; but no node makes a payment wait for years. */
export const chooseEnd = (nodeTime: number): number =>
  Math.floor(Math.min(nodeTime + TIME_TO_SIGN, Date.now() / 1000 + DAY))

const stakingCalls = new Map([
  ['stake', 'add_stake'],
  ['unstake', 'unlock'],
  ['restake', 'reactivate_stake'],
  ['withdraw', 'withdraw'],
])

function buildPayload({ type, recipient, amount, asset }: Intent): EntryFunction {
  const target = AccountAddress.from(recipient)
  const units = new U64(amount)
  const stakingCall = stakingCalls.get(type)
  if (stakingCall) {
    return EntryFunction.build('0x1::delegation_pool', stakingCall, [], [target, units])
  }
  const { type: kind, assetReference = APT } = asset
  if (kind === 'fungible_asset') {
    const metadata = AccountAddress.from(assetReference)
    const types = [parseTypeTag('0x1::fungible_asset::Metadata')]
    return EntryFunction.build('0x1::primary_fungible_store', 'transfer', types, [
      metadata,
      target,
      units,
    ])
  }
  if (kind !== 'coin' && kind !== 'native') throw new Error(`Token type ${kind} not supported`)
  const types = [parseTypeTag(assetReference)]
  return EntryFunction.build('0x1::aptos_account', 'transfer_coins', types, [target, units])
}

/** The form in which nodes take it. */
export function combine(
  unsigned: string,
  [signature = '']: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  if (!pubkey) throw new Error('Account must have a public signing key')
  const raw = RawTransaction.deserialize(new Deserializer(hexToBytes(unsigned)))
  return bytesToHex(sign(raw, pubkey, signature))
}

/** Nodes try a transaction only when nobody could send it. */
export const withoutSignature = (raw: RawTransaction, publicKey: string): Uint8Array =>
  sign(raw, publicKey, '00'.repeat(Ed25519Signature.LENGTH))

function sign(raw: RawTransaction, publicKey: string, signature: string): Uint8Array {
  const authenticator = new TransactionAuthenticatorEd25519(
    new Ed25519PublicKey(publicKey),
    new Ed25519Signature(signature),
  )
  return new SignedTransaction(raw, authenticator).bcsToBytes()
}
