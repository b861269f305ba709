import { defineError } from '#core/errors/typed-error.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'

/** A block has the pending transaction. */
const PendingTransactionConfirmed = defineError('PendingTransactionConfirmed')

export type TransactionErrorBannerProps = {
  transactionHasBeenValidated: boolean
  errors?: Record<string, Error | undefined> | undefined
}

/** Why the change cannot go on. */
export function TransactionErrorBanner(props: TransactionErrorBannerProps) {
  const { transactionHasBeenValidated, errors = {} } = props
  const error = transactionHasBeenValidated
    ? new PendingTransactionConfirmed()
    : Object.values(errors).find(error => error)
  return error ? <ErrorBanner error={error} mb={0} flex={1} /> : null
}
