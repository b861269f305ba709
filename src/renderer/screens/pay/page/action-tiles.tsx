import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Pay, Plus, QrCode } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Tile, TileContent, TileTitle } from '#design/norva/surfaces/tiles/tile.tsx'

type Props = {
  deposit(): void
  request(): void
  /** Missing while there is nothing to pay with, or while nobody can tell. */
  pay: (() => void) | undefined
  isBalanceKnown: boolean
}

export function ActionTiles({ deposit, request, pay, isBalanceKnown }: Props) {
  const { t } = useTranslation()
  const obstacle = isBalanceKnown ? 'withoutCoins' : 'unavailable'
  return (
    <div className="grid max-w-560 grid-cols-3 gap-12">
      <ActionTile isMain id="deposit" icon={Plus} open={deposit} />
      <ActionTile id="request" icon={QrCode} open={request} />
      <ActionTile
        id="pay"
        icon={Pay}
        open={pay}
        {...(!pay && { description: t(`payTab.actions.pay.${obstacle}`) })}
      />
    </div>
  )
}

type TileProps = {
  id: string
  icon: Icon
  /** Without it the tile can only tell why. */
  open: (() => void) | undefined
  description?: string
  isMain?: boolean
}

function ActionTile({ id, icon, open, description, isMain = false }: TileProps) {
  const { t } = useTranslation()
  return (
    <Tile
      appearance="card"
      disabled={!open}
      data-testid={`pay-action-${id}`}
      onClick={() => {
        void track('button_clicked', { button: id, page: 'Pay' })
        open?.()
      }}
    >
      <Spot icon={icon} className={cn(isMain && 'bg-interactive text-on-interactive')} />
      <TileContent className="gap-4">
        <TileTitle>{t(`payTab.actions.${id}.title`)}</TileTitle>
        <p className="body-3 text-balance text-muted">
          {description ?? t(`payTab.actions.${id}.description`)}
        </p>
      </TileContent>
    </Tile>
  )
}
