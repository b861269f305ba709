import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Snow } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { CardArtwork } from '#renderer/screens/card-pieces/face/card-artwork.tsx'
import { MoneyDisplay } from '../../money-display.tsx'

type Props = {
  /** Missing while a price or a balance is. */
  balance: number | undefined
  isLoading: boolean
  isFrozen: boolean
}

/** The card with what is on it. It is black, so its texts are those of the dark scheme. */
export function CardVisual({ balance, isLoading, isFrozen }: Props) {
  const { t } = useTranslation()
  return (
    <div data-testid="card-visual" className="dark relative">
      <CardArtwork className={cn(isFrozen && 'opacity-50')} />
      <div className="absolute inset-x-0 top-0 flex flex-col gap-4 p-20">
        <span className="body-3 text-muted">{t('payTab.card.balance')}</span>
        {balance === undefined && !isLoading ? (
          <span className="heading-3-semi-bold text-base">-----</span>
        ) : (
          <MoneyDisplay
            size="sm"
            data-testid="card-visual-amount"
            value={balance ?? 0}
            loading={isLoading}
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
