import { BigNumber } from '#core/amounts/big-number.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { AleoWholeStakeUnbonds } from '../errors.ts'
import { SMALLEST_STAKE } from '../staking/check-stake.ts'
import type { AleoTransaction } from '../transaction.ts'

/**
 * Where too little would stay, the chain unbonds everything. Asked for less, device and history would name
 * a smaller sum than what comes back.
 */
export function settleUnbonding(account: Account, transaction: AleoTransaction): AleoTransaction {
  const { mode, amount, useAllAmount } = transaction
  if (mode !== 'unbond_public' || useAllAmount) return transaction
  const { delegatedBalance = new BigNumber(0) } = account.stakingResources ?? {}
  const rest = delegatedBalance.minus(amount)
  const isTooLittle = amount.gt(0) && rest.gt(0) && rest.lt(String(SMALLEST_STAKE))
  return isTooLittle ? { ...transaction, useAllAmount: true } : transaction
}

export function warnOfWholeStake(
  { currency }: Account,
  status: TransactionStatus,
): TransactionStatus {
  const amount = writeAssetAmount({ unit: currency.units[0] }, BigInt(status.amount.toFixed(0)))
  const warning = new AleoWholeStakeUnbonds(undefined, { amount })
  return { ...status, warnings: { ...status.warnings, amount: warning } }
}
