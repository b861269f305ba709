import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { ownValue } from '#core/collections/own-value.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ArrowRight } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Tag, type TagProps } from '#design/norva/media/tag.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { isSwapStatusValue } from '#exchange/swap-service/leg-statuses.ts'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import type { SwapHistoryDay } from '#exchange/swap-service/swap-history.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { toSwapDisplayStatus } from '../status/swap-status-view.ts'

type Props = { swap: SwapHistoryDay['data'][number]; onOpen(): void }

const tags: Record<string, TagProps['appearance']> = { success: 'success', error: 'error' }

export function SwapHistoryRow({ swap, onOpen }: Props) {
  const { fromAccount, toCurrency, fromAmount, toAmount, finalAmount, provider, date } = swap
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const sent = getAccountCurrency(fromAccount)
  const status = isSwapStatusValue(swap.status) ? swap.status : 'unknown'
  const outcome = toSwapDisplayStatus(status)
  const time = date.toLocaleTimeString(locale, { timeStyle: 'short' })
  return (
    <ListItem onClick={onOpen}>
      <ListItemLeading>
        <span className="flex -space-x-8">
          <CryptoCurrencyIcon currency={sent} size={32} />
          {toCurrency && <CryptoCurrencyIcon currency={toCurrency} size={32} />}
        </span>
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>
          <span className="inline-flex items-center gap-4">
            {sent.ticker} <ArrowRight size={16} /> {toCurrency?.ticker}
          </span>
        </ListItemTitle>
        <ListItemDescription>
          {[time, getProviderName(provider) || provider].join(' · ')}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <div className="flex flex-col items-end gap-2 text-end">
          {outcome !== 'error' && (
            <SwapAmount
              currency={toCurrency}
              amount={finalAmount ?? toAmount}
              sign="+"
              hasArrived={outcome === 'success'}
            />
          )}
          <SwapAmount currency={sent} amount={fromAmount} sign="-" />
        </div>
        <Tag
          size="sm"
          appearance={ownValue(tags, outcome) ?? 'gray'}
          label={t(`swap2.modals.transactionStatus.statusLabels.${status}`)}
        />
      </ListItemTrailing>
    </ListItem>
  )
}

type AmountProps = {
  currency: CryptoOrTokenCurrency | undefined
  amount: BigNumber
  sign: '+' | '-'
  hasArrived?: boolean
}

function SwapAmount({ currency, amount, sign, hasArrived }: AmountProps) {
  const write = useAmountWriter()
  const [unit] = currency?.units ?? []
  if (!unit || amount.isZero()) return null
  return (
    <span
      className={cn(
        sign === '+' ? 'body-2-semi-bold' : 'body-3 text-muted',
        hasArrived && 'text-success',
      )}
    >
      {sign}
      {write(unit, amount.abs())}
    </span>
  )
}
