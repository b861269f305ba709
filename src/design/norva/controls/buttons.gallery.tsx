import type { ReactNode } from 'react'
import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import { Bell, Copy, ExternalLink, Information, PenEdit, Trash } from '../icons/icon-set.tsx'
import { CryptoIcon } from '../media/crypto-icon.tsx'
import { ActionButton } from './action-button.tsx'
import { CardButton } from './card-button.tsx'
import { IconButton } from './icon-button.tsx'
import { InteractiveIcon } from './interactive-icon.tsx'
import { Link } from './link.tsx'
import { MediaButton } from './media-button.tsx'
import { TileButton } from './tile-button.tsx'

const appearances = ['accent', 'base', 'gray', 'transparent', 'no-background', 'red'] as const
const row = 'flex flex-wrap items-center gap-16'

const Rows = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col gap-16">{children}</div>
)

export function ActionButtons() {
  return (
    <Rows>
      {appearances.map(appearance => (
        <div key={appearance} className={row}>
          <ActionButton appearance={appearance} size="sm">
            Small
          </ActionButton>
          <ActionButton appearance={appearance}>Medium</ActionButton>
          <ActionButton appearance={appearance} size="lg" icon={PenEdit}>
            Large
          </ActionButton>
          <ActionButton appearance={appearance} loading icon={PenEdit}>
            Loading
          </ActionButton>
          <ActionButton appearance={appearance} disabled icon={PenEdit}>
            Disabled
          </ActionButton>
        </div>
      ))}
      <ActionButton appearance="accent" isFull>
        Full width
      </ActionButton>
      <div className="w-208">
        <ActionButton icon={PenEdit} isFull>
          A label that is longer than its place
        </ActionButton>
      </div>
    </Rows>
  )
}

export function IconButtons() {
  return (
    <Rows>
      {appearances.map(appearance => (
        <div key={appearance} className={row}>
          {(['xs', 'sm', 'md', 'lg'] as const).map(size => (
            <IconButton
              key={size}
              appearance={appearance}
              size={size}
              icon={Copy}
              aria-label={`Copy ${size}`}
              tooltip
            />
          ))}
          <IconButton appearance={appearance} icon={Copy} aria-label="Copying" loading />
          <IconButton appearance={appearance} icon={Copy} aria-label="Copy" disabled tooltip />
        </div>
      ))}
    </Rows>
  )
}

export function InteractiveIcons() {
  return (
    <div className={row}>
      {(['filled', 'stroked'] as const).flatMap(iconType =>
        [false, true].map(disabled => (
          <InteractiveIcon
            key={`${iconType} ${disabled}`}
            icon={Information}
            iconType={iconType}
            disabled={disabled}
            aria-label="More information"
          />
        )),
      )}
      <InteractiveIcon icon={Information} appearance="base" aria-label="Base" />
      <span className="inline-flex rounded-sm bg-black p-8">
        <InteractiveIcon icon={Information} appearance="white" aria-label="White" />
      </span>
    </div>
  )
}

export function CardButtons() {
  const description =
    'What this choice means, in a few words that may well run over more than one line when the place is narrow'
  return (
    <div className="grid grid-cols-2 gap-16">
      {(['base', 'outline'] as const).flatMap(appearance => [
        <CardButton
          key={appearance}
          appearance={appearance}
          icon={Bell}
          title="Card button"
          description={description}
        />,
        <CardButton key={`${appearance} plain`} appearance={appearance} title="Only a title" />,
        <CardButton
          key={`${appearance} disabled`}
          appearance={appearance}
          icon={Bell}
          title="Disabled"
          description="Not now"
          disabled
        />,
        <CardButton
          key={`${appearance} still`}
          appearance={appearance}
          title="Without a chevron"
          hideChevron
        />,
      ])}
    </div>
  )
}

export function TileButtons() {
  return (
    <div className={row}>
      <TileButton icon={PenEdit}>Send</TileButton>
      <TileButton icon={Trash} appearance="red">
        Remove
      </TileButton>
      <TileButton icon={PenEdit} disabled>
        Disabled
      </TileButton>
      <TileButton icon={ExternalLink} asChild>
        <a href="#tile">Anchor</a>
      </TileButton>
      <DisabledProvider value={{ disabled: true }}>
        <TileButton icon={PenEdit}>In a disabled scope</TileButton>
      </DisabledProvider>
      <TileButton icon={PenEdit} isFull>
        Full width
      </TileButton>
    </div>
  )
}

export function MediaButtons() {
  return (
    <Rows>
      {(['md', 'sm'] as const).map(size => {
        const coin = <CryptoIcon talisoId="bitcoin" ticker="BTC" size={size === 'md' ? 32 : 24} />
        return (
          <div key={size} className={row}>
            <MediaButton size={size}>Plain</MediaButton>
            <MediaButton size={size} leadingContent={coin} leadingContentShape="rounded">
              Bitcoin
            </MediaButton>
            <MediaButton size={size} leadingContent={<Bell size={20} />}>
              Flat
            </MediaButton>
            <MediaButton size={size} hideChevron appearance="no-background">
              No chevron
            </MediaButton>
            <MediaButton
              size={size}
              leadingContent={coin}
              leadingContentShape="rounded"
              appearance="accent"
              asChild
            >
              <a href="#media">Anchor</a>
            </MediaButton>
            <MediaButton size={size} leadingContent={coin} leadingContentShape="rounded" disabled>
              Disabled
            </MediaButton>
          </div>
        )
      })}
    </Rows>
  )
}

export function Links() {
  return (
    <Rows>
      {(['base', 'accent', 'gray', 'inherit'] as const).map(appearance => (
        <div key={appearance} className={row}>
          <Link href="#link" appearance={appearance} size="sm" icon={Information}>
            Small
          </Link>
          <Link href="#link" appearance={appearance} size="md" isExternal>
            External
          </Link>
          <Link href="#link" appearance={appearance} underline={false} size="md">
            Not underlined
          </Link>
          <Link href="#link" appearance={appearance} size="md" isExternal disabled>
            Disabled
          </Link>
        </div>
      ))}
      <p className="body-1">
        Within a sentence, a <Link href="#link">link</Link> takes its surroundings' type.
      </p>
    </Rows>
  )
}
