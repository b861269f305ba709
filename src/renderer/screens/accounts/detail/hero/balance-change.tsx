import type { Unit } from '#core/currencies/currency.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { Trend } from '#design/norva/media/trend.tsx'
import { discreetModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** "▲ 4.20% $1,250.00", or only "+$1,250.00" where there was nothing before. */
export function BalanceChange({ change, unit }: { change: ValueChange; unit: Unit }) {
  const isDiscreet = useAppSelector(discreetModeSelector)
  const hasArrow = change.percentage !== null
  const write = useAmountWriter({ alwaysShowSign: !hasArrow })
  if (isDiscreet) return '***'
  const value = hasArrow ? Math.abs(change.value) : change.value
  return (
    <>
      {change.percentage !== null && <Trend value={100 * change.percentage} />}
      {value !== 0 && <span className="tabular-nums">{write(unit, value)}</span>}
    </>
  )
}
