import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsForm } from '../perps-form.tsx'
import { type DraftProps, type FormRequest, PerpsFormDialog } from '../perps-form-dialog.tsx'
import { fetchPerpsWithdrawQuote, type PerpsWithdrawQuote } from '../perps-quotes.ts'
import { usePerpsForm } from '../use-perps-form.ts'
import { useQuoteWriter } from '../use-quote-writer.ts'
import { WithdrawMinimumAmountError } from '../withdraw-errors.ts'

type Request = FormRequest<PerpsWithdrawQuote> & {
  /** Whose address the trading account has. */
  sourceAccount: AccountLike
  /** What can be taken out, in whole units. */
  maxAmount: BigNumber
}

const opener = createDialogOpener<Request>()
export const openPerpsWithdraw = opener.open
export const closePerpsWithdraw = opener.close

export const PerpsWithdrawDialog = () => (
  <PerpsFormDialog prefix="perpsWithdraw" opener={opener} Form={Form} />
)

const errorKeys: Partial<Record<string, string>> = {
  WithdrawMinimumAmountError: 'minimumAmount',
  WithdrawLowLiquidityError: 'lowLiquidity',
  WithdrawAddressScreeningError: 'addressRefused',
}

function Form({ sourceAccount, maxAmount, onReview, draft, onDraft }: Request & DraftProps) {
  const { t } = useTranslation()
  const write = useQuoteWriter()
  const form = usePerpsForm({
    draft,
    onDraft,
    maxAmount,
    askQuote: ({ account, ...question }) =>
      fetchPerpsWithdrawQuote({ ...question, from: sourceAccount, to: account }),
  })
  const { quote, isUnavailable, provider, ticker } = form
  return (
    <PerpsForm
      {...form}
      prefix="perpsWithdraw"
      error={form.outage ?? (isUnavailable ? describeError(form.error) : undefined)}
      quoted={quote && t('perpsWithdraw.estimatedAmount', { value: write(quote.amountTo, ticker) })}
      canReview={quote?.payload !== undefined}
      onReview={() => quote && onReview(quote)}
    />
  )

  function describeError(error: Error | undefined): string {
    const least = error instanceof WithdrawMinimumAmountError ? error.minAmount : undefined
    const known = errorKeys[error?.name ?? '']
    const key = known === 'minimumAmount' && !least ? 'tooLittle' : (known ?? 'unavailable')
    return t(`perpsWithdraw.formErrors.${key}`, {
      provider,
      minAmount: least && write(least, ticker),
    })
  }
}
