import type { Unit } from '#core/currencies/currency.ts'
import type { HoldingPoint } from '#core/portfolio/portfolio.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Text } from '#design/older/layout/text.tsx'

type Props = {
  point: HoldingPoint
  coinUnit: Unit
  /** Absent without a price. */
  moneyUnit: Unit | undefined
  isMoneyFirst: boolean
}

export function BalancePointTooltip({ point, coinUnit, moneyUnit, isMoneyFirst }: Props) {
  const locale = useDisplayLocale()
  const coins = { val: point.value, unit: coinUnit }
  const money = moneyUnit && { val: point.countervalue ?? 0, unit: moneyUnit }
  const [first, second] = money && isMoneyFirst ? [money, coins] : [coins, money]
  return (
    <>
      <FormattedAmount showCode fontSize={5} color="neutral.c100" {...first} />
      {second && <FormattedAmount showCode fontSize={4} color="neutral.c80" {...second} />}
      <Text fontSize={3} color="neutral.c70">
        {point.date.toLocaleDateString(locale, { dateStyle: 'medium' })}
      </Text>
      <Text fontSize={2} color="neutral.c70">
        {point.date.toLocaleTimeString(locale, { timeStyle: 'short' })}
      </Text>
    </>
  )
}
