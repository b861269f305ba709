import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsDialog } from '../perps-dialog.tsx'
import { PerpsForm } from '../perps-form.tsx'
import { fetchPerpsDepositQuote, type PerpsDepositQuote } from '../perps-quotes.ts'
import { usePerpsForm } from '../use-perps-form.ts'

export type PerpsDeposit = {
  account: AccountLike
  /** In whole units. */
  amount: string
  quote: PerpsDepositQuote
}

type Data = {
  asker: Asker
  /** Whose address the trading account has. */
  receiverAccount: AccountLike
  onReview(deposit: PerpsDeposit): void
  onCancel(): void
}

const opener = createDialogOpener<Data>()
export const openPerpsDeposit = opener.open
export const closePerpsDeposit = opener.close

export function PerpsDepositDialog() {
  const { t } = useTranslation()
  const data = opener.useData()
  function close() {
    data?.onCancel()
    opener.close()
  }
  return (
    <PerpsDialog
      isOpen={data !== undefined}
      title={t('perpsDeposit.title')}
      description={t('perpsDeposit.description')}
      asker={data?.asker}
      onClose={close}
    >
      {data && <Form {...data} />}
    </PerpsDialog>
  )
}

function Form({ receiverAccount, onReview }: Data) {
  const { t } = useTranslation()
  const form = usePerpsForm({
    askQuote: ({ account, ...question }) =>
      fetchPerpsDepositQuote({ ...question, from: account, to: receiverAccount }),
  })
  const { account, amount, quote, isTooMuch, isUnavailable, provider } = form
  const { ticker } = getAccountCurrency(receiverAccount)
  const error = isTooMuch
    ? t('perpsDeposit.formErrors.notEnoughBalance')
    : isUnavailable
      ? t('perpsDeposit.formErrors.quoteUnavailable', { provider })
      : undefined
  return (
    <PerpsForm
      {...form}
      prefix="perpsDeposit"
      error={error}
      quoted={
        quote &&
        t('perpsDeposit.inputDepositAmount', { value: `${quote.amountTo.toFormat()} ${ticker}` })
      }
      canReview={quote !== undefined}
      onReview={() => account && quote && onReview({ account, amount: amount.toFixed(), quote })}
    />
  )
}
