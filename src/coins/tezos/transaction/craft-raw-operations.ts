import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import { isAccountAddress, normalizePublicKey, toAddress } from '../address.ts'
import type { TezosConfig } from '../config.ts'
import { getSigner, type Signer } from '../node/ask-node.ts'
import { buildReveal, type Priced, writeLimits, writeOperations } from './craft-transaction.ts'
import { measure } from './estimate-fees.ts'
import { getBakerFee, readLimits } from './fees.ts'
import { explainRefusal } from './find-problem.ts'
import { fail, type RawStep, readRawSteps } from './raw-steps.ts'
import { findRefusal, trySteps } from './try-intent.ts'

/** Completes what an embedded app has put together, up to the signature. */
export async function craftRawOperations(
  context: CoinApiContext,
  text: string,
  sender: string,
  publicKey: string,
  sequence: bigint,
): Promise<Crafted> {
  if (sequence < 0n || sequence > BigInt(Number.MAX_SAFE_INTEGER)) {
    fail('sequence is out of the safe integer range')
  }
  if (!isAccountAddress(sender)) fail('`sender` must be a valid implicit account address')
  const steps = readRawSteps(text)
  const signer = await getSigner(context, sender)
  const key = normalizePublicKey(publicKey, sender)
  if (!signer.isRevealed) {
    const owner = key && toAddress(key)
    if (!owner) fail('a valid public key is required to reveal the sender')
    if (owner !== sender) fail('public key does not match the sender address')
  }
  const reveal = await buildReveal(context, signer, sender, key)
  const priced = await priceSteps(context, sender, signer, steps, key)
  return writeOperations(context, sender, sequence || signer.nextCounter, [...reveal, ...priced])
}

const isPriced = (step: RawStep): step is Priced =>
  !!step.fee && !!step.gas_limit && !!step.storage_limit

async function priceSteps(
  context: CoinApiContext,
  sender: string,
  signer: Signer,
  steps: RawStep[],
  key: string | undefined,
): Promise<Priced[]> {
  if (steps.every(isPriced)) return steps
  const bare = steps.map(({ fee: _fee, gas_limit: _gas, storage_limit: _storage, ...step }) => step)
  const { fees }: TezosConfig = await context.config()
  const all = await trySteps(context, sender, signer, bare, key)
  const refusal = findRefusal(all.flat())
  if (refusal) throw Object.values(explainRefusal(refusal, 'send'))[0]
  const results = all.slice(-steps.length)
  return steps.map((step, index): Priced => {
    const result = results[index]
    const plain = bare[index]
    if (!result || !plain) return fail('missing fee estimation for operation')
    const limits = readLimits(result, plain)
    const fee = getBakerFee(limits, measure(sender, plain), fees.minFees)
    return { ...writeLimits({ ...limits, fee }), ...step }
  })
}
