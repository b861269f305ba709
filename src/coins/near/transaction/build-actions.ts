import type { Intent } from '#core/model/coin-api.ts'
import { STAKING_GAS } from '../staking/limits.ts'
import type { NearAction } from './encode-transaction.ts'

type Asked = Pick<Intent, 'amount' | 'useAllAmount'> & { mode: string }

/** What a pool calls each mode: "everything" leaves out the amount, which grows until a block comes. */
export const getPoolMethod = (mode: string, useAllAmount = false): string | undefined =>
  mode === 'stake'
    ? 'deposit_and_stake'
    : mode === 'unstake' || mode === 'withdraw'
      ? `${mode}${useAllAmount ? '_all' : ''}`
      : undefined

export function buildNearActions({ mode, amount, useAllAmount }: Asked): NearAction[] {
  const method = getPoolMethod(mode, useAllAmount)
  if (!method) return [{ transfer: amount }]
  const isDeposit = mode === 'stake'
  const args = isDeposit || useAllAmount ? {} : { amount: String(amount) }
  return [{ call: { method, args, gas: STAKING_GAS, deposit: isDeposit ? amount : 0n } }]
}
