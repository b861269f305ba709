import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { HoldingPoint } from '#core/portfolio/portfolio.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { TransferVertical } from '#design/norva/icons/icon-set.tsx'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { NoCountervaluePlaceholder } from '#design/wallet/currency/counter-value.tsx'
import { BalanceDiff } from '#renderer/screens/balance/balance-diff.tsx'
import { BalanceTotal } from '#renderer/screens/balance/balance-total.tsx'
import { CurrencyPrice } from '#renderer/screens/balance/price/currency-price.tsx'
import { TimeRangePills } from '#renderer/screens/balance/time-range.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

type Props = {
  account: AccountLike
  counterValue: FiatCurrency
  /** Whether the coins have a price. */
  isAvailable: boolean
  cryptoChange: ValueChange
  countervalueChange: ValueChange
  last: HoldingPoint | undefined
  countervalueFirst: boolean
  setCountervalueFirst(isFirst: boolean): void
}

/** The balance in coins and money, the one that leads with its change. */
export function AccountBalanceHeader(props: Props) {
  const { account, counterValue, isAvailable, last, countervalueFirst } = props
  const { t } = useTranslation()
  const coins = { value: last?.value, unit: useAccountUnit(account), change: props.cryptoChange }
  const money = {
    value: last?.countervalue,
    unit: counterValue.units[0],
    change: props.countervalueChange,
  }
  const [first, second] = countervalueFirst ? [money, coins] : [coins, money]
  const swap = isAvailable ? () => props.setCountervalueFirst(!countervalueFirst) : undefined
  return (
    <Box gap={12}>
      <Box horizontal alignItems="flex-start" gap={12}>
        {swap && (
          <IconButton
            size="xs"
            appearance="gray"
            icon={TransferVertical}
            aria-label={t('account.switchAmounts')}
            onClick={swap}
          />
        )}
        <BalanceTotal
          showCryptoEvenIfNotAvailable
          withTransactionsPendingConfirmationWarning
          account={account}
          isAvailable={isAvailable}
          unit={first.unit}
          totalBalance={first.value ?? 0}
          {...(swap && { cursor: 'pointer', onClick: swap })}
          {...(!countervalueFirst && { dynamicSignificantDigits: 8 })}
        >
          <Box horizontal alignItems="center" gap={16}>
            {second.value === undefined ? (
              <NoCountervaluePlaceholder />
            ) : (
              <FormattedAmount
                showCode
                fontSize={4}
                color="neutral.c70"
                val={second.value}
                unit={second.unit}
              />
            )}
            <CurrencyPrice
              withEquality
              withActivityCurrencyColor
              iconSize={16}
              fontSize={4}
              color="neutral.c70"
              placeholder=" "
              from={getAccountCurrency(account)}
              to={counterValue}
            />
          </Box>
        </BalanceTotal>
      </Box>
      <Box
        horizontal
        alignItems="center"
        justifyContent={isAvailable ? 'space-between' : 'flex-end'}
      >
        <BalanceDiff valueChange={first.change} unit={first.unit} isAvailable={isAvailable} />
        <TimeRangePills />
      </Box>
    </Box>
  )
}
