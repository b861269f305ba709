import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useReportMessage } from '../../flow/session/use-report-message.ts'
import { buildStatusMessage } from '../../recipient/messages/status-message.ts'
import type { CoinControlStepProps } from './coin-control-step.tsx'

type Shown = Pick<CoinControlStepProps, 'account' | 'parentAccount' | 'status'>

/** Tells analytics what is wrong with the amount. */
export function useReportAmountError(shown: Shown, isTransient: boolean): void {
  const { account, parentAccount, status } = shown
  const problem = status.errors.amount ?? status.errors.dustLimit
  // An empty field shows no error.
  const error = isErrorNamed(problem, 'AmountRequired') ? undefined : problem
  useReportMessage({
    step: 'COIN_CONTROL',
    request: error && {
      account,
      parentAccount,
      step: 'COIN_CONTROL',
      message: buildStatusMessage(error, 'error', status),
    },
    isTransient,
  })
}
