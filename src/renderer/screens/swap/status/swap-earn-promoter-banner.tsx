import { useEffect, useEffectEvent } from 'react'
import { page, track } from '#core/analytics/track.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useGetAssetDataQuery } from '#core/market/assets-data.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { getInterestRate } from '#renderer/screens/asset-picker/rows/interest-rate.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'

type Props = {
  sendCurrency: CryptoOrTokenCurrency
  receiveCurrency: CryptoOrTokenCurrency
  provider: string
  onClose(): void
}

/** What has been received can earn something. */
export function SwapEarnPromoterBanner(props: Props) {
  const { sendCurrency, receiveCurrency, provider, onClose } = props
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  const openEarn = useWayTo('/earn')
  const { enabled, params } = useFeature('kfbEarnTransactionSuccessBanner')
  const isPromoted = enabled && (params?.promotedTokens ?? []).includes(receiveCurrency.ticker)
  const { currentData: data } = useGetAssetDataQuery(
    { currencyIds: [receiveCurrency.id], product: 'zvk', version: APP_VERSION },
    { skip: !isPromoted },
  )
  const { interestRate, interestRatePercentageRounded: percentage } = getInterestRate(
    receiveCurrency,
    data?.interestRates,
    Object.values(data?.cryptoOrTokenCurrencies ?? {}),
  )
  const isVisible = isPromoted && !!openEarn && !!interestRate && percentage > 0

  const properties = {
    page: 'Swap transaction status',
    flow: 'swap',
    provider,
    sourceCurrency: sendCurrency.ticker,
    targetCurrency: receiveCurrency.ticker,
    targetCurrencyID: receiveCurrency.id,
    promotedToken: receiveCurrency.ticker,
  }
  const report = useEffectEvent(
    () => void page({ category: 'swap earn promoter', props: properties }),
  )
  useEffect(() => {
    if (isVisible) report()
  }, [isVisible])

  if (!isVisible) return null
  function earn() {
    void track('button_clicked', { ...properties, button: 'earn_promoter' })
    onClose()
    openEarn?.()
  }
  return (
    <aside className="flex items-center gap-12 rounded-md bg-muted-transparent p-12">
      <Spot icon={Coins} size={48} />
      <div className="flex min-w-0 grow flex-col gap-4">
        <p className="body-2-semi-bold">
          {t('swap2.modals.transactionStatus.earnPromoter.title', {
            apy: writePercent(percentage),
            type: interestRate.type,
          })}
        </p>
        <p className="body-3 text-muted">
          {t('swap2.modals.transactionStatus.earnPromoter.description')}
        </p>
      </div>
      <ActionButton size="sm" onClick={earn}>
        {t('swap2.modals.transactionStatus.earnPromoter.button')}
      </ActionButton>
    </aside>
  )
}
