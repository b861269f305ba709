import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Snow } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { CardArtwork } from '#renderer/screens/card/face/card-artwork.tsx'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  /** Missing while a price or a balance is. */
  balance: number | undefined
  isLoading: boolean
  isFrozen: boolean
}

/** The card with what is on it. It is black, so its texts are those of the dark scheme. */
export function CardVisual({ balance, isLoading, isFrozen }: Props) {
  const { t } = useTranslation()
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  return (
    <div data-testid="card-visual" className="dark relative">
      <CardArtwork className={cn(isFrozen && 'opacity-50')} />
      <div className="absolute inset-x-0 top-0 flex flex-col gap-4 p-20">
        <span className="body-3 text-muted">{t('payTab.card.balance')}</span>
        {balance === undefined && !isLoading ? (
          <span className="heading-3-semi-bold text-base">-----</span>
        ) : (
          <AmountDisplay
            size="sm"
            data-testid="card-visual-amount"
            value={balance ?? 0}
            loading={isLoading}
            hidden={isDiscreet}
            formatter={value =>
              formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true })
            }
          />
        )}
      </div>
      {isFrozen && (
        <div
          data-testid="card-visual-frozen"
          className="absolute inset-0 flex items-center justify-center"
        >
          <Spot icon={Snow} size={56} />
          <span className="sr-only">{t('payTab.card.frozen')}</span>
        </div>
      )}
    </div>
  )
}
