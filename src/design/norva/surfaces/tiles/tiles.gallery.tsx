import { ActionButton } from '../../controls/action-button.tsx'
import { Bank } from '../../icons/icon-set.tsx'
import { Spot } from '../../media/spot.tsx'
import { SpotNumber } from './spot-number.tsx'
import { Tile, TileContent, TileTitle } from './tile.tsx'

const content = (
  <>
    <Spot icon={Bank} />
    <TileContent>
      <TileTitle>Bank transfer</TileTitle>
    </TileContent>
  </>
)

export const Tiles = () => (
  <div className="flex gap-16">
    <Tile className="w-144">{content}</Tile>
    <Tile className="w-144" appearance="card">
      {content}
    </Tile>
    <Tile className="w-144" appearance="card" disabled>
      {content}
    </Tile>
    <Tile
      className="w-144"
      appearance="card"
      secondaryAction={
        <ActionButton size="sm" appearance="no-background">
          Details
        </ActionButton>
      }
    >
      {content}
    </Tile>
    <Tile className="w-144" appearance="card" centered>
      <TileTitle>A centred title that does not fit</TileTitle>
    </Tile>
  </div>
)

export const SpotNumbers = () => (
  <div className="flex items-center gap-16">
    {([32, 40, 48, 56, 72] as const).map((size, index) => (
      <SpotNumber key={size} size={size} value={index + 1} />
    ))}
    <SpotNumber value={6} appearance="success" />
    <SpotNumber value={7} disabled />
  </div>
)
