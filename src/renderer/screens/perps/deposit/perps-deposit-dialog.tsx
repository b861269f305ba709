import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsForm } from '../perps-form.tsx'
import { type DraftProps, type FormRequest, PerpsFormDialog } from '../perps-form-dialog.tsx'
import { fetchPerpsDepositQuote, type PerpsDepositQuote } from '../perps-quotes.ts'
import { usePerpsForm } from '../use-perps-form.ts'
import { useQuoteWriter } from '../use-quote-writer.ts'

export type PerpsDeposit = {
  account: AccountLike
  /** In whole units. */
  amount: string
  quote: PerpsDepositQuote
}

type Request = FormRequest<PerpsDeposit> & {
  /** Whose address the trading account has. */
  receiverAccount: AccountLike
}

const opener = createDialogOpener<Request>()
export const openPerpsDeposit = opener.open
export const closePerpsDeposit = opener.close

export const PerpsDepositDialog = () => (
  <PerpsFormDialog prefix="perpsDeposit" opener={opener} Form={Form} />
)

function Form({ receiverAccount, onReview, draft, onDraft }: Request & DraftProps) {
  const { t } = useTranslation()
  const write = useQuoteWriter()
  const form = usePerpsForm({
    draft,
    onDraft,
    askQuote: ({ account, ...question }) =>
      fetchPerpsDepositQuote({ ...question, from: account, to: receiverAccount }),
  })
  const { account, amount, quote, isUnavailable, provider } = form
  const { ticker } = getAccountCurrency(receiverAccount)
  return (
    <PerpsForm
      {...form}
      prefix="perpsDeposit"
      error={
        form.outage ??
        (isUnavailable ? t('perpsDeposit.formErrors.quoteUnavailable', { provider }) : undefined)
      }
      quoted={
        quote && t('perpsDeposit.inputDepositAmount', { value: write(quote.amountTo, ticker) })
      }
      canReview={quote !== undefined}
      onReview={() => account && quote && onReview({ account, amount: amount.toFixed(), quote })}
    />
  )
}
