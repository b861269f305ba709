import type { Unit } from '#core/currencies/currency.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { TriangleDown, TriangleUp } from '#design/norva/icons/icon-set.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box, type BoxProps } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Discreet } from '#design/older/text-pieces/discreet.tsx'

type Props = Omit<BoxProps, 'children'> & {
  valueChange: ValueChange
  unit: Unit
  isAvailable: boolean
}

/** How the balance has moved: "▲ 4.20% (+$1,250.00)". */
export function BalanceDiff({ valueChange, unit, isAvailable, ...box }: Props) {
  if (!isAvailable) return null
  const { value, percentage } = valueChange
  return (
    <Box horizontal alignItems="center" gap={4} {...box}>
      {percentage !== null && (
        <Discreet>
          <Trend value={100 * percentage} />
        </Discreet>
      )}
      <ChangeValue value={value} unit={unit} hasPercentage={Boolean(percentage)} />
    </Box>
  )
}

type ChangeValueProps = { value: number; unit: Unit; hasPercentage: boolean }

function ChangeValue({ value, unit, hasPercentage }: ChangeValueProps) {
  const text = { color: 'neutral.c70', fontSize: 4 }
  if (value === 0) return <Text {...text}>-</Text>
  if (hasPercentage)
    return (
      <Text {...text}>
        (<FormattedAmount val={value} unit={unit} showCode alwaysShowSign />)
      </Text>
    )
  return (
    <Box horizontal alignItems="center" gap={4}>
      {value > 0 ? (
        <TriangleUp size={16} className="text-success" />
      ) : (
        <TriangleDown size={16} className="text-error" />
      )}
      <FormattedAmount {...text} val={Math.abs(value)} unit={unit} showCode />
    </Box>
  )
}
