import { useState } from 'react'
import { ActionButton } from '../../controls/action-button.tsx'
import { DisabledProvider } from '../../foundations/disabled-scope.tsx'
import { Bank, Check, Close } from '../../icons/icon-set.tsx'
import { MediaImage } from '../../media/media-image.tsx'
import { Spot } from '../../media/spot.tsx'
import { DotIcon } from './dot-icon.tsx'
import { MediaCard, MediaCardTitle } from './media-card.tsx'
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

export const DotIcons = () => (
  <div className="flex items-center gap-24">
    <DotIcon icon={Check} appearance="success">
      <MediaImage fallback="Bitcoin" />
    </DotIcon>
    <DotIcon icon={Close} appearance="error" pin="top-start" size={16}>
      <MediaImage fallback="Ether" size={40} shape="circle" />
    </DotIcon>
    <DotIcon icon={Check} appearance="muted" pin="top-end" size={32} shape="square">
      <MediaImage fallback="Solana" size={72} />
    </DotIcon>
    <DisabledProvider value={{ disabled: true }}>
      <DotIcon icon={Check} appearance="success" pin="bottom-start" size={24}>
        <Spot icon={Bank} size={56} />
      </DotIcon>
    </DisabledProvider>
  </div>
)

const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 2"><path fill="#c96" d="M0 0h4v2H0z"/><circle cx="3" cy="1" r=".7" fill="#fed"/></svg>',
)}`

export function MediaCards() {
  const [presses, setPresses] = useState(0)
  const [closings, setClosings] = useState(0)
  return (
    <div className="grid w-560 grid-cols-2 gap-16">
      <MediaCard
        imageUrl={picture}
        onClick={() => setPresses(presses + 1)}
        onClose={() => setClosings(closings + 1)}
      >
        <MediaCardTitle data-testid="counts">{`${presses} ${closings}`}</MediaCardTitle>
      </MediaCard>
      <MediaCard>
        <MediaCardTitle>Earn rewards on what you hold, for as long as you hold it</MediaCardTitle>
      </MediaCard>
    </div>
  )
}
