import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { LabelInfoTooltip } from '#design/older/text-pieces/label-info-tooltip.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

export type BalanceColumn = {
  label: string
  tooltip: string
  /** In the account's smallest unit, or a text as it stands. */
  value: BigNumber | string
  /** Left out while it is 0. */
  isOptional?: boolean
  /** The tooltip tells what is wrong with it. */
  isWarning?: boolean
}

export type BalanceColumnsProps = {
  account: AccountLike
  /** What is staked, for families that need no words of their own for it. */
  delegated?: BigNumber
  /** All that follows. */
  columns?: readonly BalanceColumn[]
  /** Shows every decimal. */
  disableRounding?: boolean
}

/** How an account's balance parts into what is free, staked and on its way back. */
export function BalanceColumns(props: BalanceColumnsProps) {
  const { account, delegated, columns = [], disableRounding = false } = props
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const free = {
    label: t('account.availableBalance'),
    tooltip: t('account.availableBalanceTooltip'),
    value: account.spendableBalance,
  }
  const staked = delegated && {
    label: t('account.delegatedAssets'),
    tooltip: t('account.delegatedTooltip'),
    value: delegated,
  }
  const shown = [free, ...(staked ? [staked] : []), ...columns].filter(
    ({ value, isOptional }: BalanceColumn) => !isOptional || !new BigNumber(value).isZero(),
  )
  return (
    <dl className="flex flex-wrap gap-x-40 gap-y-16">
      {shown.map(({ label, tooltip, value, isWarning = false }: BalanceColumn) => (
        <div key={label} className="flex min-w-96 flex-col gap-4">
          <dt className={cn('body-3', isWarning ? 'text-warning' : 'text-muted')}>
            <LabelInfoTooltip text={tooltip} isWarning={isWarning}>
              <span className="me-4">{label}</span>
            </LabelInfoTooltip>
          </dt>
          <dd
            className={cn(
              'body-2-semi-bold tabular-nums',
              isWarning ? 'text-warning' : 'text-base',
            )}
          >
            {typeof value === 'string' ? (
              value
            ) : (
              <CurrencyUnitValue
                showCode
                disableRounding={disableRounding}
                unit={unit}
                value={value}
              />
            )}
          </dd>
        </div>
      ))}
    </dl>
  )
}
