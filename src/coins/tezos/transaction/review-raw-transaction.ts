import { BigNumber } from '#core/amounts/big-number.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { readRawSteps } from './raw-steps.ts'

/** What an embedded app has put together. */
export const reviewRawTransaction: ReviewRawTransaction = ({ transaction }) => {
  const steps = readRawSteps(transaction)
  const payments = steps.flatMap(step =>
    step.kind === 'transaction'
      ? [{ recipient: step.destination, amount: new BigNumber(step.amount) }]
      : [],
  )
  const fees = steps.map(({ fee }) => fee)
  const isPriced = fees.every(fee => fee !== undefined)
  return {
    kind: steps
      .map(step => (step.kind === 'transaction' && step.parameters?.entrypoint) || step.kind)
      .join(', '),
    payments,
    details: steps.flatMap((step): [string, string][] => {
      if (step.kind === 'delegation') return [['delegate', step.delegate ?? '—']]
      if (step.kind !== 'transaction' || !step.parameters) return []
      return [[step.parameters.entrypoint, JSON.stringify(step.parameters.value)]]
    }),
    ...(isPriced && { fee: BigNumber.sum(0, ...fees.map(fee => fee ?? 0)) }),
  }
}
