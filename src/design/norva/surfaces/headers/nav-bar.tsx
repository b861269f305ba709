import type { ComponentPropsWithRef, ReactNode } from 'react'
import { IconButton } from '../../controls/icon-button.tsx'
import { cn } from '../../foundations/class-names.ts'
import { useKitText } from '../../foundations/kit-text.ts'
import { ArrowLeft } from '../../icons/icon-set.tsx'
import { createPart } from '../create-part.ts'

/** The bar at the top of a page or a drawer. */
export const NavBar = createPart('nav', 'flex items-center gap-4', 'navbar')

export type NavBarBackButtonProps = Omit<ComponentPropsWithRef<'button'>, 'children'>

export function NavBarBackButton({ className, ...attributes }: NavBarBackButtonProps) {
  const t = useKitText()
  return (
    <IconButton
      data-slot="navbar-back-button"
      appearance="no-background"
      size="sm"
      icon={ArrowLeft}
      className={cn('shrink-0', className)}
      {...attributes}
      aria-label={attributes['aria-label'] ?? t('components.navBar.goBackAriaLabel')}
    />
  )
}

export const NavBarLeading = createPart(
  'div',
  'flex min-w-0 grow items-center gap-16',
  'navbar-leading',
)

export const NavBarTitle = createPart(
  'h1',
  'min-w-0 truncate heading-4-semi-bold text-base',
  'navbar-title',
)

export const NavBarDescription = createPart('div', 'min-w-0 grow truncate body-1 text-muted')

export const NavBarTrailing = createPart(
  'div',
  'ml-auto flex shrink-0 items-center gap-4',
  'navbar-trailing',
)

export type CoinCapsuleProps = Omit<ComponentPropsWithRef<'div'>, 'children'> & {
  ticker: string
  /** Mostly the coin's icon. */
  leadingContent?: ReactNode
}

export const NavBarCoinCapsule = ({
  ticker,
  leadingContent,
  className,
  ...attributes
}: CoinCapsuleProps) => (
  <div
    data-slot="navbar-coin-capsule"
    className={cn('flex grow items-center', className)}
    {...attributes}
  >
    <CoinCapsule ticker={ticker} leadingContent={leadingContent} />
  </div>
)

export const CoinCapsule = ({
  ticker,
  leadingContent,
  className,
  ...attributes
}: CoinCapsuleProps) => (
  <div
    data-slot="coin-capsule"
    className={cn('flex items-center gap-8 rounded-full bg-muted-transparent p-8 pr-12', className)}
    {...attributes}
  >
    <span className="flex size-24 shrink-0 items-center justify-center">{leadingContent}</span>
    <span className="body-1 text-base select-none">{ticker}</span>
  </div>
)
