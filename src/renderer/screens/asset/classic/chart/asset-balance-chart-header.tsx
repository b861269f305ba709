import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { BalanceDiff } from '#renderer/screens/balance/balance-diff.tsx'
import { BalanceTotal } from '#renderer/screens/balance/balance-total.tsx'
import { TimeRangePills } from '#renderer/screens/balance/time-range.tsx'

type Props = {
  account: AccountLike
  unit: Unit
  moneyUnit: Unit
  /** The balance of now. */
  last: { value: number; countervalue?: number | undefined } | undefined
  countervalueChange: ValueChange
  cryptoChange: ValueChange
  isMoneyFirst: boolean
  isAvailable: boolean
}

/** The balance in money and coins, the one that the user prefers first and with its change. */
export function AssetBalanceChartHeader({ last, isMoneyFirst, isAvailable, ...props }: Props) {
  const { t } = useTranslation()
  const coins = { amount: last?.value ?? 0, unit: props.unit, change: props.cryptoChange }
  const money = {
    amount: last?.countervalue ?? 0,
    unit: props.moneyUnit,
    change: props.countervalueChange,
  }
  const [first, second] = isMoneyFirst ? [money, coins] : [coins, money]
  return (
    <Box gap={12}>
      <Box horizontal alignItems="center" justifyContent="space-between">
        <Text fontSize={5} fontWeight="medium" color="neutral.c80">
          {t('dashboard.header')}
        </Text>
        <TimeRangePills />
      </Box>
      <BalanceTotal
        showCryptoEvenIfNotAvailable
        withTransactionsPendingConfirmationWarning
        account={props.account}
        unit={first.unit}
        totalBalance={first.amount}
        isAvailable={isAvailable}
      >
        {isAvailable && (
          <FormattedAmount
            showCode
            color="neutral.c80"
            fontSize={4}
            val={second.amount}
            unit={second.unit}
          />
        )}
      </BalanceTotal>
      <BalanceDiff isAvailable valueChange={first.change} unit={first.unit} />
    </Box>
  )
}
