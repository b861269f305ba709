import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useKitText } from '../foundations/kit-text.ts'
import { User } from '../icons/icon-set.tsx'
import { getDecorativeTextColor } from './decorative-colors.ts'
import { useImageSource } from './use-image-source.ts'

const sizes = {
  xs: { box: 'size-24', text: 'body-4-semi-bold', icon: 12 },
  sm: { box: 'size-40', text: 'body-1-semi-bold', icon: 16 },
  md: { box: 'size-48', text: 'heading-5-semi-bold', icon: 24 },
  lg: { box: 'size-56', text: 'heading-4-semi-bold', icon: 32 },
  xl: { box: 'size-72', text: 'heading-2-semi-bold', icon: 40 },
  '2xl': { box: 'size-128', text: 'heading-1-semi-bold', icon: 56 },
} as const

const rings = {
  thin: 'inset 0 0 0 1px var(--color-border-icon)',
  thick: 'inset 0 0 0 2px var(--color-border-muted-subtle-transparent)',
}

export type AvatarSize = keyof typeof sizes

export type AvatarProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  src?: string
  alt?: string
  size?: AvatarSize
  imgLoading?: 'eager' | 'lazy'
  fallbackText?: string
  fallbackColor?: string
  appearance?: keyof typeof rings
}

/** The picture of a person, or their initials. */
export function Avatar({
  src,
  alt,
  size = 'md',
  imgLoading,
  fallbackText,
  fallbackColor,
  appearance,
  className,
  style,
  ...attributes
}: AvatarProps) {
  const t = useKitText()
  const { source, onError } = useImageSource(src)
  const { box, text, icon } = sizes[size]
  const color = getDecorativeTextColor(fallbackColor)
  return (
    <span
      role="img"
      aria-label={alt || t('components.avatar.defaultAriaLabel')}
      className={cn(
        'relative inline-flex shrink-0 items-center justify-center rounded-full bg-base-transparent-hover align-middle transition-colors',
        box,
        className,
      )}
      style={{ ...(!source && fallbackColor && { backgroundColor: fallbackColor }), ...style }}
      {...attributes}
    >
      {source ? (
        <img
          src={source}
          alt=""
          aria-hidden="true"
          loading={imgLoading}
          onError={onError}
          className="size-full rounded-full object-cover"
        />
      ) : fallbackText ? (
        <span aria-hidden="true" className={cn('select-none', text)} style={{ color }}>
          {fallbackText}
        </span>
      ) : (
        <User size={icon} style={{ color }} />
      )}
      {appearance && (
        <span
          aria-hidden="true"
          className="pointer-events-none absolute inset-0 rounded-full"
          style={{ boxShadow: rings[appearance] }}
        />
      )}
    </span>
  )
}
