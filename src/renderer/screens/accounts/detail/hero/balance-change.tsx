import type { Unit } from '#core/currencies/currency.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { Trend } from '#design/norva/media/trend.tsx'
import { discreetModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** "▲ 4.20% $1,250.00", or only the amount where there was nothing before. */
export function BalanceChange({ change, unit }: { change: ValueChange; unit: Unit }) {
  const isDiscreet = useAppSelector(discreetModeSelector)
  const write = useAmountWriter()
  if (isDiscreet) return '***'
  return (
    <>
      {change.percentage !== null && <Trend value={100 * change.percentage} />}
      {change.value !== 0 && <span className="tabular-nums">{write(unit, change.value)}</span>}
    </>
  )
}
