import type { ReactNode } from 'react'
import { getFeesCurrency, getFeesUnit } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { SpeedFast, SpeedLow, SpeedMedium } from '#design/norva/icons/icon-set.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'

export type FeeStrategy = {
  /** "slow", "medium", "fast" or another preset. */
  label: string
  amount: BigNumber
  displayedAmount?: BigNumber | undefined
  unit?: Unit | undefined
  disabled?: boolean | undefined
  /** Below the amount, such as how long it takes. */
  note?: ReactNode
}
export type MapStrategies = (strategy: FeeStrategy) => FeeStrategy

type Props = {
  transaction: { feesStrategy?: string | null }
  account: Account
  onClick(choice: { amount: BigNumber; feesStrategy: string }): void
  strategies: readonly FeeStrategy[]
  mapStrategies?: MapStrategies | undefined
  /** The amounts are rates. */
  suffixPerByte?: boolean | undefined
  status: TransactionStatus
}

const icons = { medium: SpeedMedium, slow: SpeedLow }

/** One button for each speed. */
export function FeeStrategySelector(props: Props) {
  const { transaction, account, onClick, strategies, mapStrategies, suffixPerByte, status } = props
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const shown = mapStrategies ? strategies.map(mapStrategies) : strategies

  function writeAmount({
    amount,
    displayedAmount = amount,
    unit = getFeesUnit(account),
  }: FeeStrategy) {
    const text = formatCurrencyUnit(unit, displayedAmount, { showCode: !suffixPerByte, locale })
    return suffixPerByte
      ? `${text} ${t('send.steps.details.unitVByte', { unit: unit.code })}`
      : text
  }

  return (
    <div className="flex gap-8">
      {shown.map(strategy => {
        const { label, amount, displayedAmount, disabled = false, note } = strategy
        const Icon = icons[label as keyof typeof icons] ?? SpeedFast
        return (
          <button
            key={label}
            type="button"
            disabled={disabled}
            aria-pressed={!disabled && transaction.feesStrategy === label}
            data-testid={`fee-strategy-${label}`}
            onClick={() => onClick({ amount, feesStrategy: label })}
            className={cn(
              'group flex min-w-0 flex-1 flex-col items-center gap-4 rounded-sm border border-muted-subtle px-4 py-12 text-center text-base',
              'cursor-pointer outline-focus focus-visible:outline-2 aria-pressed:border-active',
              'disabled:cursor-default disabled:text-disabled',
              status.errors.gasPrice && 'border-error aria-pressed:border-error',
            )}
          >
            <span className="flex items-center gap-4 body-4-semi-bold uppercase">
              <Icon size={16} />
              {t(`fees.${label}`)}
            </span>
            {displayedAmount && (
              <CounterValue
                currency={getFeesCurrency(account)}
                value={displayedAmount}
                alwaysShowValue
                fontSize={3}
              />
            )}
            <span className="body-3 text-muted group-disabled:text-disabled">
              {writeAmount(strategy)}
            </span>
            {note && (
              <span className="flex items-center gap-4 body-3 text-muted group-disabled:text-disabled">
                {note}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
