import { getMainAccount } from '#core/accounts/account-parts.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useReportMessage } from '../../flow/session/use-report-message.ts'
import { buildStatusMessage } from '../../recipient/messages/status-message.ts'
import type { CoinControlStepProps } from './coin-control-step.tsx'

type Shown = Pick<CoinControlStepProps, 'account' | 'parentAccount' | 'transaction' | 'status'>

/** Tells analytics what is wrong with the amount, and how much of the account it is. */
export function useReportAmountError(shown: Shown, isTransient: boolean): void {
  const { account, parentAccount, transaction, status } = shown
  const problem = status.errors.amount ?? status.errors.dustLimit
  // An empty field shows no error.
  const error = isErrorNamed(problem, 'AmountRequired') ? undefined : problem
  const { spendableBalance } = getMainAccount(account, parentAccount)
  const ratio = transaction.amount.div(spendableBalance).toNumber()
  useReportMessage({
    step: 'COIN_CONTROL',
    request: error && {
      account,
      parentAccount,
      step: 'COIN_CONTROL',
      message: buildStatusMessage(error, 'error', status),
      metadata: { amountRatioToBalance: spendableBalance.gt(0) && ratio > 0 ? ratio : null },
    },
    isTransient,
  })
}
