import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { isTezosAddress } from '../address.ts'
import type { TezosConfig } from '../config.ts'
import type { Signer } from '../node/ask-node.ts'
import { encodeOperations, type Operation, type Step } from './encode-transaction.ts'
import { getBakerFee, getRevealLimits, getStorageCost, type Limits, usualLimits } from './fees.ts'
import { tryIntent, withSafeAmount } from './try-intent.ts'

/** Screens ask at every key. What a payment costs does not depend on its amount. */
const tryRecently = createAsyncCache(
  tryIntent,
  ({ currencyId }, { sender, senderPublicKey, type, amount, recipient, asset }) =>
    [currencyId, sender, senderPublicKey, type, amount, recipient, asset.assetReference].join(' '),
  { ttl: 10_000 },
)

/** All that it costs. The limits go into the transaction, so that it is signed as it was reviewed. */
export async function estimateFees(
  context: CoinApiContext,
  intent: Intent,
): Promise<Fees & { parameters: Limits }> {
  const isAimed = intent.type === 'send' || intent.type === 'delegate'
  // While the user still types, there is nothing to try.
  if (isAimed && !isTezosAddress(intent.recipient)) {
    return { value: 0n, parameters: usualLimits }
  }
  const attempt = await tryRecently(context, withSafeAmount(intent))
  const limits =
    'limits' in attempt
      ? attempt.limits
      : { ...usualLimits, ...('isUntried' in attempt && { storageLimit: 257n }) }
  const { step, signer } = attempt
  return {
    value: await getWholeFee(context, intent.sender, step, signer, limits),
    parameters: limits,
  }
}

/** The baker's part, what the chain stores, and the key where it has to be told first. */
export async function getWholeFee(
  context: CoinApiContext,
  sender: string,
  step: Step,
  { isRevealed }: Signer,
  limits: Limits,
): Promise<bigint> {
  const { fees }: TezosConfig = await context.config()
  const fee = getBakerFee(limits, measure(sender, step), fees.minFees)
  const reveal = isRevealed ? 0n : (await getRevealLimits(context)).fee
  return fee + getStorageCost(limits) + reveal
}

const SIGNATURE = 64
/** Any. */
const BRANCH = 'BLzyjjHKEKMULtvkpSHxuZxx6ei6fpntH2BTkYZiLgs8zLVstvX'

/** With numbers as long as they may become, so that the amount changes no fee. */
export function measure(source: string, step: Step): number {
  const long = String(10n ** 14n)
  const limits = {
    fee: '100000',
    counter: '1000000000',
    gas_limit: '100000',
    storage_limit: '1000',
  }
  const amount = step.kind === 'transaction' && step.amount !== '0' ? { amount: long } : {}
  const operation = { source, ...limits, ...step, ...amount } as Operation
  return encodeOperations(BRANCH, [operation]).length + SIGNATURE
}
