import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import { Bank, Bell, Information, TalisoLogo, Warning } from '../icons/icon-set.tsx'
import { Avatar, type AvatarSize } from './avatar.tsx'
import { CryptoIcon, type CryptoIconSize } from './crypto-icon.tsx'
import { getDecorativeBackground } from './decorative-colors.ts'
import { DotIndicator } from './dot-indicator.tsx'
import { LoadingSpinner } from './loading-spinner.tsx'
import { MediaImage, type MediaImageSize } from './media-image.tsx'
import { Separator } from './separator.tsx'
import { Skeleton } from './skeleton.tsx'
import { Spot, type SpotSize } from './spot.tsx'
import { Tag } from './tag.tsx'
import { Trend } from './trend.tsx'

const row = 'flex flex-wrap items-center gap-16'
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2 2"><path fill="#5064fb" d="M0 0h2v2H0z"/><circle cx="1" cy="1" r=".6" fill="#fff"/></svg>',
)}`

const coins = [
  { talisoId: 'bitcoin', ticker: 'BTC' },
  { talisoId: 'ethereum', ticker: 'ETH' },
  { talisoId: 'ripple', ticker: 'XRP' },
  { talisoId: 'solana', ticker: 'SOL' },
  { talisoId: 'ethereum/erc20/usd_tether__erc20_', ticker: 'USDT', network: 'ethereum' },
  { talisoId: 'polygon/erc20/usd_coin', ticker: 'USDC', network: 'polygon' },
]

export function CryptoIcons() {
  const sizes: CryptoIconSize[] = [16, 20, 24, 32, 40, 48, 56]
  return (
    <div className="flex flex-col gap-12">
      {sizes.map(size => (
        <div key={size} className={row}>
          {coins.map(coin => (
            <CryptoIcon key={coin.talisoId} {...coin} size={size} />
          ))}
          <CryptoIcon talisoId="ethereum" ticker="ETH" size={size} shape="square" />
          <CryptoIcon talisoId="ethereum" ticker="ETH" size={size} loading />
          <CryptoIcon talisoId="ethereum" ticker="ETH" size={size} disabled />
        </div>
      ))}
    </div>
  )
}

export const Coins = () => (
  <div className={row}>
    {listCryptoCurrencies().map(({ id, ticker }) => (
      <CryptoIcon key={id} talisoId={id} ticker={ticker} size={40} title={id} />
    ))}
  </div>
)

export function MediaImages() {
  const sizes: MediaImageSize[] = [12, 16, 20, 24, 32, 40, 48, 56, 64, 72]
  return (
    <div className="flex flex-col gap-12">
      <div className={row}>
        {sizes.map(size => (
          <MediaImage key={size} size={size} alt="Shop" src={picture} />
        ))}
      </div>
      <div className={row}>
        {sizes.map(size => (
          <MediaImage key={size} size={size} alt="Shop" src="/missing.svg" fallback="shop" />
        ))}
      </div>
      <div className={row}>
        <MediaImage alt="Shop" src={picture} shape="circle" />
        <MediaImage alt="Shop" fallback="shop" shape="circle" />
        <MediaImage alt="Shop" src={picture} disabled />
        <MediaImage alt="Shop" src={picture} fallback="shop" loading />
        <MediaImage alt="Shop" />
      </div>
    </div>
  )
}

export function Avatars() {
  const sizes: AvatarSize[] = ['xs', 'sm', 'md', 'lg', 'xl', '2xl']
  return (
    <div className="flex flex-col gap-12">
      <div className={row}>
        {sizes.map(size => (
          <Avatar key={size} size={size} src={picture} appearance="thin" />
        ))}
      </div>
      <div className={row}>
        {sizes.map(size => (
          <Avatar key={size} size={size} />
        ))}
      </div>
      <div className={row}>
        {['Ada', 'Ben', 'Cleo', 'Dana', 'Eli', 'Finn', 'Gia', 'Hugo', 'Ines', 'Jon'].map(name => (
          <Avatar
            key={name}
            alt={name}
            src="/missing.png"
            fallbackText={name.slice(0, 1)}
            fallbackColor={getDecorativeBackground(name)}
            appearance="thick"
          />
        ))}
      </div>
    </div>
  )
}

export function Spots() {
  const sizes: SpotSize[] = [32, 40, 48, 56, 72]
  return (
    <div className={row}>
      {sizes.map(size => (
        <Spot key={size} size={size} icon={Bank} />
      ))}
      <Spot icon={Bell} appearance="muted" />
      <Spot icon={Information} appearance="success" />
      <Spot icon={Warning} appearance="warning" />
      <Spot icon={Warning} appearance="error" />
      <Spot icon={TalisoLogo} disabled />
    </div>
  )
}

export function Tags() {
  const appearances = [
    'base',
    'gray',
    'accent',
    'accent-subtle',
    'success',
    'error',
    'warning',
    'white',
  ] as const
  return (
    <div className="flex flex-col gap-12">
      <div className={row}>
        {appearances.map(appearance => (
          <Tag key={appearance} appearance={appearance} label={appearance} />
        ))}
        <Tag label="disabled" disabled />
      </div>
      <div className={row}>
        {appearances.map(appearance => (
          <Tag
            key={appearance}
            appearance={appearance}
            label={appearance}
            size="sm"
            icon={Information}
          />
        ))}
      </div>
      <div className="w-128">
        <Tag label="A label that is longer than its place" icon={Information} />
      </div>
    </div>
  )
}

export function Trends() {
  return (
    <div className={row}>
      {[12.3456, 0.004, 0, -3.456, -1234.5].map(value => (
        <Trend key={value} value={value} />
      ))}
      <Trend value={1.5} size="sm" />
      <Trend value={-1.5} size="sm" />
      <Trend value={1.5} disabled />
    </div>
  )
}

export function Dots() {
  const sizes = ['sm', 'md', 'lg', 'xl'] as const
  return (
    <div className={row}>
      {sizes.map(size => (
        <DotIndicator key={size} size={size} aria-label="New" />
      ))}
      <DotIndicator appearance="red" />
      <DotIndicator appearance="red" disabled />
      <DotIndicator appearance="red" aria-label="3 new">
        <Bell />
      </DotIndicator>
      <DisabledProvider value={{ disabled: true }}>
        <DotIndicator>
          <Bell />
        </DotIndicator>
      </DisabledProvider>
    </div>
  )
}

export function Waiting() {
  return (
    <div className="flex flex-col gap-16">
      <div className={row}>
        <LoadingSpinner />
        <LoadingSpinner size={24} />
        <LoadingSpinner size={40} className="text-active" />
      </div>
      <Skeleton className="h-20 w-128" />
      <Skeleton component="list-item" />
    </div>
  )
}

export function Separators() {
  return (
    <div className="flex h-40 items-center gap-16">
      <span>One</span>
      <Separator orientation="vertical" />
      <span>Two</span>
      <Separator className="grow" />
    </div>
  )
}
