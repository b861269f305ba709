import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { TileButton } from '#design/norva/controls/tile-button.tsx'
import { Eye, EyeOff, More, Snow, Sun } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { useLongWait } from '#renderer/shell/loading/long-wait.tsx'
import { type CardWalletsModel, sumUpWallets } from '../assets/use-card-wallets.ts'
import { CardUnreachable } from '../card-unreachable.tsx'
import { CardFlip } from './card-flip.tsx'
import { CardRewardTile, type CardRewardTileProps } from './card-reward-tile.tsx'
import { CardVisual } from './card-visual.tsx'
import { FreezeConfirmSheet } from './freeze-confirm-sheet.tsx'
import { useCardFreeze } from './use-card-freeze.ts'
import { useRevealDigits } from './use-reveal-digits.ts'

type Props = CardRewardTileProps & { funds: CardWalletsModel; openMenu(): void }

/** The card itself, and what can be done with it. */
export function CardDetailsSection({ funds, openMenu, ...rewards }: Props) {
  const { t } = useTranslation()
  const reveal = useRevealDigits()
  const freeze = useCardFreeze()
  const wait = useLongWait(reveal.status === 'loading')
  const isFrozen = freeze.action === 'unfreeze'
  return (
    <div className="flex flex-col gap-16">
      <TrackPage category={reveal.isRevealed ? 'Card digits' : 'Card details'} />
      <CardFlip reveal={reveal}>
        <CardVisual
          balance={funds.isError ? undefined : sumUpWallets(funds.wallets)}
          isLoading={funds.isLoading}
          isFrozen={isFrozen}
        />
      </CardFlip>
      <div className="grid grid-cols-3 gap-8">
        <TileButton
          isFull
          icon={reveal.status === 'loading' ? LoadingSpinner : reveal.isRevealed ? EyeOff : Eye}
          disabled={reveal.status === 'loading'}
          onClick={reveal.isRevealed ? reveal.onHide : reveal.onReveal}
        >
          {t(`payTab.card.numbers.${reveal.isRevealed ? 'hide' : 'reveal'}`)}
        </TileButton>
        <TileButton
          isFull
          icon={isFrozen ? Sun : Snow}
          disabled={freeze.isActionDisabled}
          data-testid="card-freeze"
          onClick={freeze.onOpenConfirm}
        >
          {t(`payTab.card.${freeze.action}`)}
        </TileButton>
        <TileButton isFull icon={More} data-testid="card-more" onClick={openMenu}>
          {t('payTab.cardMore.tile')}
        </TileButton>
      </div>
      {wait && (
        <p role="status" className="body-3 text-muted">
          {wait}
        </p>
      )}
      <CardUnreachable funds={funds} />
      {freeze.isBlocked && <p className="body-3 text-muted">{t('payTab.card.blocked')}</p>}
      {reveal.status === 'failed' && (
        <p role="alert" className="body-3 text-muted">
          {t('payTab.card.numbers.failed')}
        </p>
      )}
      <CardRewardTile {...rewards} />
      <FreezeConfirmSheet {...freeze} />
    </div>
  )
}
