import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { SubheaderTitle } from '#design/norva/surfaces/headers/subheader.tsx'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { getContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { toSharePercent } from '#renderer/screens/asset/shares/account-shares.ts'
import { AllocationBar } from '#renderer/screens/asset/shares/allocation-bar.tsx'
import { AmountText, CryptoAmountCell } from '#renderer/screens/history/rows/amount-cells.tsx'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useAssetAllocation } from './use-asset-allocation.ts'

export function AnalyticsAssetAllocation() {
  const { t } = useTranslation()
  const { background } = useTheme().colors
  const { items, hasMore, showMore, openAsset } = useAssetAllocation()
  const { units } = useAppSelector(counterValueCurrencySelector)
  const writeAmount = useAmountWriter()
  const writePercent = usePercentWriter()
  if (items.length === 0) return null
  return (
    <section className="flex flex-col gap-12">
      <SubheaderTitle>{t('analytics.allocation.title')}</SubheaderTitle>
      <div className="rounded-lg bg-surface p-4">
        {items.map(({ currency, amount, countervalue, distribution }) => (
          <ListItem key={currency.id} onClick={() => openAsset(currency.id)}>
            <ListItemLeading>
              <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={40} />
            </ListItemLeading>
            <ListItemContent className="w-176 grow-0">
              <ListItemTitle>{currency.name}</ListItemTitle>
              <ListItemDescription>{currency.ticker}</ListItemDescription>
            </ListItemContent>
            <div className="flex min-w-0 grow items-center gap-12 px-16">
              <AllocationBar
                progress={toSharePercent(distribution)}
                progressColor={getContrastedCurrencyColor(currency, background.card)}
              />
              <span className="w-56 text-end body-2 text-base tabular-nums">
                {countervalue === undefined ? '-' : writePercent(toSharePercent(distribution), 0)}
              </span>
            </div>
            <ListItemTrailing className="w-176 justify-end">
              <ListItemContent>
                <AmountText
                  text={countervalue === undefined ? '-' : writeAmount(units[0], countervalue)}
                  className="body-2-semi-bold text-base"
                />
                <CryptoAmountCell
                  currency={currency}
                  balance={amount}
                  className="body-3 text-muted"
                />
              </ListItemContent>
            </ListItemTrailing>
          </ListItem>
        ))}
      </div>
      {hasMore && (
        <ActionButton size="sm" appearance="gray" className="self-center" onClick={showMore}>
          {t('analytics.allocation.showMore')}
        </ActionButton>
      )}
    </section>
  )
}
