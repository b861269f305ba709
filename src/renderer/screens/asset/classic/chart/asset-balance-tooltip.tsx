import type { Unit } from '#core/currencies/currency.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Text } from '#design/older/layout/text.tsx'

type Props = {
  point: { date: Date; value: number; countervalue?: number | undefined }
  unit: Unit
  moneyUnit: Unit
  isMoneyFirst: boolean
  /** Whether the coins have a price. */
  isAvailable: boolean
}

export function AssetBalanceTooltip(props: Props) {
  const { point, unit, moneyUnit, isMoneyFirst, isAvailable } = props
  const coins = { val: point.value, unit }
  const money = { val: point.countervalue ?? 0, unit: moneyUnit }
  const [first, second] = isMoneyFirst ? [money, coins] : [coins, money]
  return (
    <>
      <FormattedAmount showCode fontSize={5} color="neutral.c100" {...first} />
      {isAvailable && <FormattedAmount showCode fontSize={4} color="neutral.c80" {...second} />}
      <Text fontSize={3} color="neutral.c70">
        {point.date.toLocaleDateString(useDisplayLocale(), { dateStyle: 'medium' })}
      </Text>
    </>
  )
}
