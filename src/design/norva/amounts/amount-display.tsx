import { type ComponentPropsWithRef, useState } from 'react'
import type { AmountFragment } from '#core/display/amount-text.ts'
import { cn } from '../foundations/class-names.ts'
import { Skeleton } from '../media/skeleton.tsx'
import { type AmountPart, maskAmount, splitAmount } from './amount-parts.ts'

const sizes = {
  md: { text: 'heading-1-semi-bold', placeholder: 'h-48 w-224' },
  sm: { text: 'heading-3-semi-bold', placeholder: 'h-32 w-144' },
}
const colors = { prefix: 'text-muted', integer: '', decimals: 'text-muted', suffix: 'text-muted' }

export type AmountDisplayProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  value: number
  /** Writes the value; from its parts the decimals can be told apart. */
  formatter(value: number): string | AmountFragment
  size?: keyof typeof sizes
  loading?: boolean
  /** Masks the figure. */
  hidden?: boolean
  /** Digits that change slide into their place. */
  animate?: boolean
}

/** A balance or price in large type. */
export function AmountDisplay({
  value,
  formatter,
  size = 'md',
  loading = false,
  hidden = false,
  animate = true,
  className,
  ...attributes
}: AmountDisplayProps) {
  const entrance = useEntrance(value)
  const { text, placeholder } = sizes[size]
  // A figure that is being refreshed stays readable; a zero would be taken for the balance.
  if (loading && value === 0)
    return <Skeleton className={cn('inline-block', placeholder, className)} {...attributes} />

  const written = splitAmount(formatter(value))
  const parts = hidden ? maskAmount(written) : written
  return (
    <span
      role="img"
      aria-label={parts.map(part => part.text).join('')}
      aria-busy={loading || undefined}
      className={cn(
        'inline-flex max-w-full whitespace-pre text-base tabular-nums',
        text,
        loading && 'animate-pulse',
        className,
      )}
      {...attributes}
    >
      {parts.map(({ kind, text }) => (
        <span key={kind} className={cn('inline-flex', colors[kind])}>
          {placeSigns(text, kind === 'decimals').map(({ sign, place }) => (
            <Sign
              key={`${place} ${sign}`}
              sign={sign}
              entrance={animate && isFigure(kind) ? entrance : undefined}
            />
          ))}
        </span>
      ))}
    </span>
  )
}

const isFigure = (kind: AmountPart['kind']) => kind === 'integer' || kind === 'decimals'

const entrances = {
  rise: 'animate-slide-in-from-bottom motion-reduce:animate-none',
  fall: 'animate-slide-in-from-top motion-reduce:animate-none',
}

type Entrance = keyof typeof entrances | undefined

function useEntrance(value: number): Entrance {
  const [last, setLast] = useState<{ value: number; entrance: Entrance }>({
    value,
    entrance: undefined,
  })
  if (Object.is(last.value, value)) return last.entrance
  const entrance = value > last.value ? 'rise' : 'fall'
  setLast({ value, entrance })
  return entrance
}

/** Digits keep their place by the decimal point, whatever joins them on the far side. */
const placeSigns = (text: string, countsFromStart: boolean) =>
  [...text].map((sign, index) => ({
    sign,
    place: countsFromStart ? index : text.length - index,
  }))

/** Only a sign that is new at its place moves. */
function Sign({ sign, entrance }: { sign: string; entrance: Entrance }) {
  const [firstEntrance] = useState(entrance)
  return <span className={firstEntrance && entrances[firstEntrance]}>{sign}</span>
}
