import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsDialog } from '../perps-dialog.tsx'
import { PerpsForm } from '../perps-form.tsx'
import { fetchPerpsWithdrawQuote, type PerpsWithdrawQuote } from '../perps-quotes.ts'
import { usePerpsForm } from '../use-perps-form.ts'
import { WithdrawMinimumAmountError } from '../withdraw-errors.ts'

type Data = {
  asker: Asker
  /** Whose address the trading account has. */
  sourceAccount: AccountLike
  /** What can be taken out, in whole units. */
  maxAmount: BigNumber
  onReview(quote: PerpsWithdrawQuote): void
  onCancel(): void
}

const opener = createDialogOpener<Data>()
export const openPerpsWithdraw = opener.open
export const closePerpsWithdraw = opener.close

export function PerpsWithdrawDialog() {
  const { t } = useTranslation()
  const data = opener.useData()
  function close() {
    data?.onCancel()
    opener.close()
  }
  return (
    <PerpsDialog
      isOpen={data !== undefined}
      title={t('perpsWithdraw.title')}
      asker={data?.asker}
      onClose={close}
    >
      {data && <Form {...data} />}
    </PerpsDialog>
  )
}

const errorKeys: Partial<Record<string, string>> = {
  WithdrawMinimumAmountError: 'minimumAmount',
  WithdrawLowLiquidityError: 'lowLiquidity',
  WithdrawAddressScreeningError: 'addressRefused',
}

function Form({ sourceAccount, maxAmount, onReview }: Data) {
  const { t } = useTranslation()
  const form = usePerpsForm({
    maxAmount,
    askQuote: ({ account, ...question }) =>
      fetchPerpsWithdrawQuote({ ...question, from: sourceAccount, to: account }),
  })
  const { quote, isTooMuch, isUnavailable, provider, ticker } = form
  return (
    <PerpsForm
      {...form}
      prefix="perpsWithdraw"
      error={
        isTooMuch
          ? t('perpsWithdraw.formErrors.notEnoughBalance')
          : isUnavailable
            ? describeError(form.error)
            : undefined
      }
      quoted={
        quote &&
        t('perpsWithdraw.estimatedAmount', { value: `${quote.amountTo.toFormat()} ${ticker}` })
      }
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
      minAmount: least && `${least.toFormat()} ${ticker}`,
    })
  }
}
