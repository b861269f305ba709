import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { normalizePublicKey, toAddress } from '../address.ts'
import { TezosFeeTooLow } from '../errors.ts'
import { getBranch, getOperationLifetime, getSigner, type Signer } from '../node/ask-node.ts'
import { buildStep } from './build-step.ts'
import { encodeOperations, type Operation, type Step } from './encode-transaction.ts'
import { estimateFees } from './estimate-fees.ts'
import { getRevealLimits, getStorageCost, type Limits } from './fees.ts'

/** Stands before the bytes of an operation that the device signs, and tells them from all else. */
export const OPERATION = 3

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender } = intent
  const [step, signer, { value, limits }] = await Promise.all([
    buildStep(context, intent),
    getSigner(context, sender),
    completeFees(context, intent, customFees),
  ])
  const reveal = await buildReveal(context, signer, sender, intent.senderPublicKey)
  // What the account pays in all is what the user has agreed to.
  const fee = value - getStorageCost(limits) - BigInt(reveal[0]?.fee ?? 0)
  if (fee < 0n) throw new TezosFeeTooLow()
  return writeOperations(context, sender, signer.nextCounter, [
    ...reveal,
    { ...step, ...writeLimits({ ...limits, fee }) },
  ])
}

/** Who has chosen a fee has not said what it is for. */
export async function completeFees(context: CoinApiContext, intent: Intent, fees?: Fees) {
  const { gasLimit, storageLimit } = fees?.parameters ?? {}
  if (fees && typeof gasLimit === 'bigint' && typeof storageLimit === 'bigint') {
    return { value: fees.value, limits: { gasLimit, storageLimit } }
  }
  const estimate = await estimateFees(context, intent)
  return { value: fees?.value ?? estimate.value, limits: estimate.parameters }
}

export type Priced = Step & Pick<Operation, 'fee' | 'gas_limit' | 'storage_limit'>

export const writeLimits = ({ gasLimit, storageLimit, fee }: Limits & { fee: bigint }) => ({
  fee: String(fee),
  gas_limit: String(gasLimit),
  storage_limit: String(storageLimit),
})

/** The chain has to know the key of an account before it does anything. */
export async function buildReveal(
  context: CoinApiContext,
  { isRevealed }: Signer,
  sender: string,
  publicKey: string | undefined,
): Promise<Priced[]> {
  if (isRevealed) return []
  const key = normalizePublicKey(publicKey, sender)
  if (!key || !toAddress(key)) throw new Error('Unable to normalize sender public key')
  if (toAddress(key) !== sender) throw new Error('The public key does not belong to the sender')
  return [{ kind: 'reveal', public_key: key, ...writeLimits(await getRevealLimits(context)) }]
}

export async function writeOperations(
  context: CoinApiContext,
  source: string,
  firstCounter: bigint,
  steps: readonly Priced[],
): Promise<Crafted> {
  const [{ hash, level }, lifetime] = await Promise.all([
    getBranch(context),
    getOperationLifetime(context),
  ])
  const operations = steps.map(
    (step, index): Operation => ({
      source,
      counter: String(firstCounter + BigInt(index)),
      ...step,
    }),
  )
  const bytes = concatBytes(Uint8Array.of(OPERATION), encodeOperations(hash, operations))
  return {
    transaction: bytesToHex(bytes),
    validUntilHeight: level + lifetime,
    sequence: firstCounter + BigInt(steps.length - 1),
  }
}

export function combine(transaction: string, signatures: string[]): string {
  return transaction.slice(2) + takeOnlySignature('Tezos', signatures)
}
