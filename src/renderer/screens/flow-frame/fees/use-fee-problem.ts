import {
  getAccountCurrency,
  getMainAccount,
  getPayingCurrency,
} from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { findFeeProblem } from './find-fee-problem.ts'

/** 50 dollars, in cents. */
const EXTREME_FEE = new BigNumber(5000)
const dollar = findFiatCurrency('USD') as Currency

export type FeeOfPayment = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  status: Omit<TransactionStatus, 'totalSpent'>
}

/** What the user must know of the fee before agreeing to it. It stands at the fee. */
export function useFeeProblem({ account, parentAccount, status }: FeeOfPayment): Error | undefined {
  const toMoney = useCalculateCountervalueCallback({
    to: useAppSelector(counterValueCurrencySelector),
  })
  const payer = getPayingCurrency(getMainAccount(account, parentAccount), status)
  const problem = findFeeProblem(
    {
      fee: toMoney(payer, status.estimatedFees),
      amount: toMoney(getAccountCurrency(account), status.amount),
      extreme: toMoney(dollar, EXTREME_FEE),
    },
    status.warnings.feeTooHigh,
  )
  // The fee's share of an amount that cannot be sent tells nothing.
  return status.errors.amount && isErrorNamed(problem, 'FeeTooHigh') ? undefined : problem
}
