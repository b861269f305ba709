import { useState } from 'react'
import { Switch } from '../controls/switch.tsx'
import { ChevronRight, PenEdit, Trash, User } from '../icons/icon-set.tsx'
import { CryptoIcon } from '../media/crypto-icon.tsx'
import { Skeleton } from '../media/skeleton.tsx'
import { Spot } from '../media/spot.tsx'
import { Tag } from '../media/tag.tsx'
import { KitCard, KitCardHeader } from './kit-card.tsx'
import { ListItem } from './list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from './row-parts.tsx'

const ignore = () => {}
const coins = [
  { id: 'bitcoin', name: 'Bitcoin', ticker: 'BTC', worth: '$84,120.07', amount: '1.25 BTC' },
  { id: 'ethereum', name: 'Ethereum', ticker: 'ETH', worth: '$912.50', amount: '0.31 ETH' },
]

export function Rows() {
  return (
    <div className="grid grid-cols-2 gap-32">
      <div>
        {coins.map(({ id, name, ticker, worth, amount }) => (
          <ListItem key={id} onClick={ignore}>
            <ListItemLeading>
              <CryptoIcon talisoId={id} ticker={ticker} size={48} />
            </ListItemLeading>
            <ListItemContent>
              <ListItemTitle>{name}</ListItemTitle>
              <ListItemDescription>{ticker}</ListItemDescription>
            </ListItemContent>
            <ListItemTrailing>
              <ListItemContent>
                <ListItemTitle>{worth}</ListItemTitle>
                <ListItemDescription>{amount}</ListItemDescription>
              </ListItemContent>
            </ListItemTrailing>
          </ListItem>
        ))}
        <Skeleton component="list-item" />
      </div>
      <div>
        <ListItem>
          <ListItemLeading>
            <Spot icon={User} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>Not a button, with a name that is too long for its place</ListItemTitle>
            <ListItemDescription>Only the switch can be pressed</ListItemDescription>
          </ListItemContent>
          <ListItemTrailing>
            <Switch aria-label="Use it" defaultSelected />
          </ListItemTrailing>
        </ListItem>
        <ListItem disabled onClick={ignore}>
          <ListItemLeading>
            <Spot icon={User} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>Disabled</ListItemTitle>
            <ListItemDescription>Cannot be pressed now</ListItemDescription>
          </ListItemContent>
          <ListItemTrailing>
            <Tag label="Not connected" appearance="gray" />
          </ListItemTrailing>
        </ListItem>
        <ListItem density="compact" onClick={ignore}>
          <ListItemLeading>
            <PenEdit size={20} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>Compact</ListItemTitle>
          </ListItemContent>
          <ListItemTrailing>
            <ChevronRight size={20} className="text-muted" />
          </ListItemTrailing>
        </ListItem>
        <ListItem density="compact" onClick={ignore} className="text-error">
          <ListItemLeading>
            <Trash size={20} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle className="text-error">Remove</ListItemTitle>
          </ListItemContent>
        </ListItem>
      </div>
    </div>
  )
}

export function ChosenRow() {
  const [chosen, choose] = useState('bitcoin')
  return (
    <div className="flex w-400 flex-col gap-4">
      {coins.map(({ id, name, ticker }) => (
        <ListItem key={id} selected={id === chosen} onClick={() => choose(id)}>
          <ListItemLeading>
            <CryptoIcon talisoId={id} ticker={ticker} size={48} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>{name}</ListItemTitle>
            <ListItemDescription>{ticker}</ListItemDescription>
          </ListItemContent>
        </ListItem>
      ))}
    </div>
  )
}

export function Cards() {
  const [chosen, choose] = useState('Standard')
  return (
    <div className="grid grid-cols-3 items-start gap-16">
      {['Standard', 'Sponsored'].map(name => (
        <KitCard key={name} selected={name === chosen} onClick={() => choose(name)}>
          <KitCardHeader>
            <ListItemContent>
              <ListItemTitle>{name}</ListItemTitle>
              <ListItemDescription>Paid in TRX</ListItemDescription>
            </ListItemContent>
            <ListItemTrailing>
              <ListItemContent>
                <ListItemTitle>$0.42</ListItemTitle>
                <ListItemDescription>1.7 TRX</ListItemDescription>
              </ListItemContent>
            </ListItemTrailing>
          </KitCardHeader>
          <p className="body-3 text-muted">A note below the row takes the whole width.</p>
        </KitCard>
      ))}
      <KitCard disabled onClick={ignore}>
        <KitCardHeader>
          <ListItemLeading>
            <Spot icon={User} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>Disabled</ListItemTitle>
            <ListItemDescription>Not now</ListItemDescription>
          </ListItemContent>
        </KitCardHeader>
      </KitCard>
      <KitCard onClick={ignore}>
        <KitCardHeader>
          <ListItemLeading>
            <Spot icon={User} />
          </ListItemLeading>
          <ListItemContent>
            <ListItemTitle>Contacts</ListItemTitle>
            <ListItemDescription>People you send to</ListItemDescription>
          </ListItemContent>
          <ListItemTrailing>
            <Tag label="New" />
            <ChevronRight size={24} />
          </ListItemTrailing>
        </KitCardHeader>
      </KitCard>
      <KitCard type="info">
        <KitCardHeader>
          <ListItemContent>
            <ListItemTitle>Info</ListItemTitle>
            <ListItemDescription>Takes no clicks</ListItemDescription>
          </ListItemContent>
        </KitCardHeader>
      </KitCard>
    </div>
  )
}
