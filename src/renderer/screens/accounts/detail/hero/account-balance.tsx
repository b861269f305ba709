import { type ReactNode, useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { RangeLineChart } from '#design/norva/charts/range-line-chart.tsx'
import { calmAxis } from '#renderer/screens/balance/chart/calm-axis.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useTimeRangeSetting } from '#renderer/shell/store/settings/use-settings.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { BalanceChange } from './balance-change.tsx'
import { useAccountBalance } from './use-account-balance.ts'

type Props = {
  account: Account
  /** Stands beside the balance. */
  children: ReactNode
}

/** The balance now, or at the moment under the pointer. */
export function AccountBalance({ account, children }: Props) {
  const { t } = useTranslation()
  const { unit, points, change } = useAccountBalance(account)
  const [range, setRange, ranges] = useTimeRangeSetting()
  const [scrubbed, setScrubbed] = useState<number>()
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  const write = useAmountWriter()
  const writeDate = (index: number | string) =>
    points[Number(index)]?.date.toLocaleString(locale, dateFormat) ?? ''

  return (
    <div className="flex flex-col gap-24">
      <div className="flex flex-wrap items-center justify-between gap-16">
        <div className="flex flex-col gap-8">
          <AmountDisplay
            value={points[scrubbed ?? points.length - 1]?.value ?? 0}
            hidden={isDiscreet}
            animate={scrubbed === undefined}
            formatter={value =>
              formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true })
            }
          />
          <p className="flex h-20 items-center gap-8 body-2 text-muted">
            {scrubbed === undefined ? (
              <BalanceChange change={change} unit={unit} />
            ) : (
              writeDate(scrubbed)
            )}
          </p>
        </div>
        {children}
      </div>
      <RangeLineChart
        aria-label={t('graph.balanceOverTime')}
        rangesLabel={t('graph.range')}
        height={200}
        ranges={ranges}
        selectedRange={range}
        onRangeChange={key => {
          setScrubbed(undefined)
          setRange({ key })
        }}
        series={[{ id: 'balance', data: points.map(({ value }) => value) }]}
        xAxis={{ tickLabelFormatter: writeDate }}
        yAxis={calmAxis}
        formatValue={value => write(unit, value)}
        onScrub={setScrubbed}
      />
    </div>
  )
}

const dateFormat = { dateStyle: 'medium', timeStyle: 'short' } as const
