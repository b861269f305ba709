import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

export type AmountMessage = {
  type: 'error' | 'warning' | 'info'
  /** Shown when the error has no text of its own. */
  text: string
  /** What the user is told about it stands under its name. */
  error?: (Error & { links?: string[] }) | undefined
}

type Problem = { type: 'error' | 'warning'; error: Error }

/** An empty amount is no mistake yet, and the recipient is chosen, even if the check is a moment behind. */
const expected = ['AmountRequired', 'RecipientRequired']

/** Nothing else matters then. */
const losses = ['PaymentToNobody', 'PaymentToTokenContract', 'PaymentToIssuer']

/** What the user should know first. */
export function findProblem({ errors, warnings }: TransactionStatus): Problem | undefined {
  const [error] = listAmountFirst(errors).filter(error => !isErrorNamed(error, ...expected))
  if (error) return { type: 'error', error }
  const { feeTooHigh: _shownAtFee, ...others } = warnings
  const all = listAmountFirst(others)
  const warning = all.find(one => isErrorNamed(one, ...losses)) ?? all[0]
  return warning && { type: 'warning', error: warning }
}

function listAmountFirst({ amount, dustLimit, ...others }: Record<string, Error>): Error[] {
  return [amount, dustLimit, ...Object.values(others)].filter(error => error !== undefined)
}
