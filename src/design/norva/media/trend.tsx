import { type ComponentPropsWithRef, use } from 'react'
import { formatPercent } from '#core/display/number-text.ts'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { NumberLocale, useKitText } from '../foundations/kit-text.ts'
import { TriangleDown, TriangleUp } from '../icons/icon-set.tsx'

const kinds = {
  positive: { Icon: TriangleUp, color: 'text-success' },
  negative: { Icon: TriangleDown, color: 'text-error' },
  neutral: { Icon: undefined, color: 'text-muted' },
}
const sizes = { md: { text: 'body-2', icon: 16 }, sm: { text: 'body-3', icon: 12 } } as const

export type TrendProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  /** The change in per cent. */
  value: number
  size?: keyof typeof sizes
  disabled?: boolean
}

export function Trend({ value, size = 'md', disabled, className, ...attributes }: TrendProps) {
  const t = useKitText()
  const isDisabled = useDisabledContext({ consumerName: 'Trend', mergeWith: { disabled } })
  // What rounds to nothing is no change.
  const rounded = Number(value.toFixed(2))
  const kind = rounded === 0 ? 'neutral' : rounded > 0 ? 'positive' : 'negative'
  const { Icon, color } = kinds[kind]
  const text = formatPercent(Math.abs(rounded), use(NumberLocale))
  return (
    <span
      role="img"
      aria-label={t(`components.trend.${kind}AriaLabel`, { value: text })}
      className={cn(
        'inline-flex items-center gap-2 tabular-nums',
        sizes[size].text,
        isDisabled ? 'text-disabled' : color,
        className,
      )}
      {...attributes}
    >
      {Icon && <Icon size={sizes[size].icon} disabled={isDisabled} />}
      {text}
    </span>
  )
}
