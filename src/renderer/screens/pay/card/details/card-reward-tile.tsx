import { useMemo } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { useAssets } from '#core/crypto-assets/use-assets.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Gift } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { trackButtonClicked } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useCardFormatters } from '#renderer/screens/card-pieces/use-card-formatters.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useExtraTrackingPairs } from '#renderer/shell/sync/use-extra-tracking-pairs.ts'

export type CardRewardTileProps = {
  /** Makes the tile a button. */
  onViewRewards?: (() => void) | undefined
}

/** What came back from payments. Nothing while that is not known. */
export function CardRewardTile({ onViewRewards }: CardRewardTileProps) {
  const { t } = useTranslation()
  const { data } = useAskedAgain(cardApi.useGetCardCashbackQuery())
  const writeValue = useRewardValue(data?.talisoId)
  const { amount: writeAmount } = useCardFormatters()
  if (!data?.currency) return null

  const { amount, currency, ratePercent } = data
  function viewRewards(): void {
    void trackButtonClicked({ button: 'view reward currencies', page: 'Card details' })
    onViewRewards?.()
  }
  return (
    <KitCard data-testid="card-details-reward" onClick={onViewRewards && viewRewards}>
      <KitCardHeader>
        <Spot icon={Gift} />
        <ListItemContent>
          <ListItemTitle>
            {writeValue(amount) ?? writeAmount(amount, currency, 'crypto')}
          </ListItemTitle>
          <ListItemDescription>
            {t('payTab.card.reward.title', { ratePercent, ticker: currency.toUpperCase() })}
          </ListItemDescription>
        </ListItemContent>
      </KitCardHeader>
    </KitCard>
  )
}

/** Writes an amount of a coin or token in the user's money. Nothing without a price. */
function useRewardValue(assetId: string | undefined) {
  const assets = useAssets(assetId ? [assetId] : [])
  const to = useAppSelector(counterValueCurrencySelector)
  useExtraTrackingPairs(
    useMemo(() => Object.values(assets), [assets]),
    to,
  )
  const toMoney = useCalculateCountervalueCallback({ to })
  const write = useAmountWriter()
  const asset = assets[assetId ?? '']

  return (amount: string): string | undefined => {
    const value = asset && toMoney(asset, new BigNumber(amount).shiftedBy(asset.units[0].magnitude))
    return value && write(to.units[0], value)
  }
}
