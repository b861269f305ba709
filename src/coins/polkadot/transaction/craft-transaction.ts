import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import { readAccountKey } from '../address.ts'
import type { PolkadotIntent } from '../intent.ts'
import { askNode, getFinalizedBlock } from '../node/ask-node.ts'
import { loadRuntime, type Runtime } from '../node/runtime.ts'
import { encodeCall } from './build-call.ts'
import {
  describeChain,
  encodeExtensions,
  encodeExtrinsic,
  isSignedBy,
  LIFETIME_BLOCKS,
  type TransactionParts,
} from './encode-transaction.ts'

/** In hexadecimal. `proof` tells the device how to read the rest. */
export type UnsignedText = Record<keyof TransactionParts | 'proof', string> & { sender: string }

/** Takes a third of a second. */
const descriptions = new WeakMap<Runtime, ReturnType<typeof describeChain>>()

function getDescription({ currencyId }: CoinApiContext, runtime: Runtime) {
  const known = descriptions.get(runtime)
  if (known) return known
  const { ticker, units } = getCryptoCurrencyById(currencyId)
  const coin = { decimals: units[0]?.magnitude ?? 0, tokenSymbol: ticker }
  const description = describeChain(runtime, coin)
  descriptions.set(runtime, description)
  return description
}

export async function craftTransaction(
  context: CoinApiContext,
  intent: PolkadotIntent,
): Promise<Crafted> {
  const { sender, sequence } = intent
  const [runtime, birth, nonce] = await Promise.all([
    loadRuntime(context),
    getFinalizedBlock(context),
    sequence ?? getNextSequence(context, sender),
  ])
  const description = getDescription(context, runtime)
  const call = encodeCall(runtime, intent)
  const extensions = encodeExtensions(runtime, { nonce, birth, digest: description.digest() })
  const { extra, signedOnly } = extensions
  const text: UnsignedText = {
    sender,
    call: bytesToHex(call),
    extra: bytesToHex(extra),
    signedOnly: bytesToHex(signedOnly),
    proof: bytesToHex(description.getProofForExtrinsicParts(call, extra, signedOnly)),
  }
  return {
    transaction: JSON.stringify(text),
    validUntilHeight: birth.height + LIFETIME_BLOCKS,
  }
}

/** Counts those that wait, too. */
export const getNextSequence = async (context: CoinApiContext, address: string): Promise<bigint> =>
  BigInt(await askNode<number>(context, 'system_accountNextIndex', [address]))

export function combine(
  _context: CoinApiContext,
  unsigned: string,
  [signature = '']: string[],
): string {
  const { sender, call, extra, signedOnly }: UnsignedText = JSON.parse(unsigned)
  const parts = {
    call: hexToBytes(call),
    extra: hexToBytes(extra),
    signedOnly: hexToBytes(signedOnly),
  }
  const key = readAccountKey(sender)
  const signed = hexToBytes(signature)
  if (!isSignedBy(key, signed, parts)) {
    throw new Error('The signature is not that of the account for this transaction')
  }
  return `0x${bytesToHex(encodeExtrinsic(key, signed, parts))}`
}

/** For whoever only needs its size or its effect. */
export async function craftSample(context: CoinApiContext, intent: PolkadotIntent) {
  const runtime = await loadRuntime(context)
  const call = encodeCall(runtime, intent)
  const birth = { height: 0, hash: `0x${'00'.repeat(32)}` }
  const extensions = { nonce: LARGE_NONCE, birth, digest: new Uint8Array(32) }
  const { extra } = encodeExtensions(runtime, extensions)
  const signature = new Uint8Array(65)
  return {
    runtime,
    call,
    extrinsic: encodeExtrinsic(readAccountKey(intent.sender), signature, { call, extra }),
  }
}

/** The chain writes smaller ones in fewer bytes. */
const LARGE_NONCE = 2n ** 14n
