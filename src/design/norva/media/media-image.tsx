import type { ComponentPropsWithRef, CSSProperties } from 'react'
import { getLuminance, isDark } from '../../luminance.ts'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { getDecorativeTextColor } from './decorative-colors.ts'
import { Skeleton } from './skeleton.tsx'
import { useImageSource } from './use-image-source.ts'

const sizes = {
  12: { box: 'size-12 rounded-xs', letter: 10 },
  16: { box: 'size-16 rounded-xs', letter: 10 },
  20: { box: 'size-20 rounded-xs', letter: 12 },
  24: { box: 'size-24 rounded-sm', letter: 14 },
  32: { box: 'size-32 rounded-sm', letter: 16 },
  40: { box: 'size-40 rounded-md', letter: 18 },
  48: { box: 'size-48 rounded-md', letter: 24 },
  56: { box: 'size-56 rounded-lg', letter: 24 },
  64: { box: 'size-64 rounded-lg', letter: 24 },
  72: { box: 'size-72 rounded-lg', letter: 32 },
} as const

export type MediaImageSize = keyof typeof sizes

export type MediaImageProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  src?: string
  alt?: string
  size?: MediaImageSize
  shape?: 'square' | 'circle'
  imgLoading?: 'eager' | 'lazy'
  /** Its first letter stands in for a picture that is missing. */
  fallback?: string
  /** A white drawing that goes before that letter. Null keeps its place free. */
  fallbackMark?: string | null | undefined
  /** Background of the letter or the mark. */
  fallbackColor?: string
  loading?: boolean
  disabled?: boolean
}

/** The picture of a thing: a coin, a provider, an application. */
export function MediaImage({
  src,
  alt,
  size = 48,
  shape = 'square',
  imgLoading = 'eager',
  fallback,
  fallbackMark,
  fallbackColor,
  loading = false,
  disabled,
  className,
  ...attributes
}: MediaImageProps) {
  const isDisabled = useDisabledContext({ consumerName: 'MediaImage', mergeWith: { disabled } })
  return (
    <span
      {...(alt ? { role: 'img', 'aria-label': alt } : { 'aria-hidden': true })}
      className={cn(
        'relative inline-flex shrink-0 items-center justify-center overflow-hidden bg-muted outline-1 -outline-offset-1 outline-icon',
        sizes[size].box,
        shape === 'circle' && 'rounded-full',
        isDisabled && 'opacity-30',
        className,
      )}
      {...attributes}
    >
      {loading ? (
        <Skeleton className="absolute inset-0 rounded-none" />
      ) : (
        <Picture
          src={src}
          imgLoading={imgLoading}
          fallback={fallback}
          fallbackMark={fallbackMark}
          fallbackColor={fallbackColor}
          letterSize={sizes[size].letter}
        />
      )}
    </span>
  )
}

type PictureProps = Pick<
  MediaImageProps,
  'src' | 'imgLoading' | 'fallback' | 'fallbackMark' | 'fallbackColor'
> & { letterSize: number }

function Picture(props: PictureProps) {
  const { src, imgLoading, fallback, fallbackMark, fallbackColor, letterSize } = props
  const { source, onError } = useImageSource(src)
  if (source)
    return (
      <img
        src={source}
        alt=""
        aria-hidden="true"
        loading={imgLoading}
        onError={onError}
        className="size-full object-cover"
      />
    )
  if (fallbackMark !== undefined)
    return (
      <span
        aria-hidden="true"
        className="flex size-full p-[10%]"
        style={{ backgroundColor: fallbackColor }}
      >
        {fallbackMark && (
          <img
            src={fallbackMark}
            alt=""
            className={cn('size-full', isPale(fallbackColor) && 'invert')}
          />
        )}
      </span>
    )
  return (
    <span
      aria-hidden="true"
      className="flex size-full items-center justify-center body-1-semi-bold text-base select-none"
      style={{ fontSize: letterSize, ...letterColors(fallbackColor) }}
    >
      {firstLetter(fallback)}
    </span>
  )
}

/** A whole character: some take two places in a text. */
const firstLetter = (text = '') => ([...text.trim()][0] ?? '').toUpperCase()

/** White would vanish on it. */
const isPale = (color = '#000') => !color.startsWith('var(') && getLuminance(color) > 0.8

function letterColors(background: string | undefined): CSSProperties | undefined {
  if (!background) return
  const color = background.startsWith('var(')
    ? getDecorativeTextColor(background)
    : `var(--text-${isDark(background) ? 'white' : 'black'})`
  return { backgroundColor: background, color }
}
