import { Slot } from '@radix-ui/react-slot'
import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { getClickableProps } from '../foundations/clickable-props.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { useKitText } from '../foundations/kit-text.ts'
import type { Icon } from '../icons/create-icon.tsx'
import { ExternalLink } from '../icons/icon-set.tsx'
import { guardClick } from './guard-click.ts'

const colors = {
  base: 'text-base hover:text-base-hover active:text-base-pressed',
  accent: 'text-interactive hover:text-interactive-hover active:text-interactive-pressed',
  gray: 'text-muted hover:text-muted-hover active:text-muted-pressed',
  inherit: '',
}

const sizes = {
  sm: { classes: 'gap-4 body-2-semi-bold', icon: 16 },
  md: { classes: 'gap-8 body-1-semi-bold', icon: 20 },
  inherit: { classes: 'gap-4', icon: undefined },
} as const

export type LinkProps = ComponentPropsWithRef<'a'> & {
  appearance?: keyof typeof colors
  size?: keyof typeof sizes
  underline?: boolean
  icon?: Icon
  /** Opens outside the application, and says so. */
  isExternal?: boolean
  disabled?: boolean
  /** Draws the one child element in place of an anchor. */
  asChild?: boolean
}

export function Link({
  appearance = 'inherit',
  size = 'inherit',
  underline = true,
  icon: Icon,
  isExternal = false,
  asChild = false,
  disabled,
  onClick,
  className,
  children,
  ...attributes
}: LinkProps) {
  const t = useKitText()
  const isDisabled = useDisabledContext({ consumerName: 'Link', mergeWith: { disabled } })
  const { classes, icon: iconSize } = sizes[size]
  const shared = {
    'aria-disabled': isDisabled || undefined,
    className: cn(
      'inline-flex w-fit max-w-full cursor-pointer items-center justify-center rounded-xs transition-colors',
      'outline-offset-4 outline-focus focus-visible:outline-2',
      colors[appearance],
      classes,
      underline && 'underline underline-offset-2',
      isDisabled && 'pointer-events-none text-disabled',
      className,
    ),
  }
  // The keyboard still reaches a disabled link.
  const click = guardClick(isDisabled, onClick)

  if (asChild)
    return (
      <Slot onClick={click} {...shared} {...attributes}>
        {children}
      </Slot>
    )
  return (
    <a
      {...(attributes.href ? { onClick: click } : getClickableProps({ onClick: click }))}
      {...(isExternal && { target: '_blank', rel: 'noopener noreferrer' })}
      {...shared}
      {...attributes}
    >
      {Icon && <Icon size={iconSize} disabled={isDisabled} />}
      <span className="min-w-0 truncate">{children}</span>
      {isExternal && (
        <>
          <ExternalLink size={iconSize} disabled={isDisabled} />
          <span className="sr-only">{t('components.link.opensInNewTabAriaLabel')}</span>
        </>
      )}
    </a>
  )
}
