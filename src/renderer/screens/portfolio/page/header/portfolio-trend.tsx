import { useTranslation } from '#core/display/use-translation.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import {
  trendColors,
  usePercentageTrend,
} from '#renderer/screens/balance/price/percentage-trend.ts'

/** "+1.23% · Today", with an arrow that answers the pointer on the control around it. */
export function PortfolioTrend({ valueChange }: { valueChange: ValueChange }) {
  const { t } = useTranslation()
  const { percentageText, variant } = usePercentageTrend(valueChange)
  return (
    <span className="flex items-center gap-4 body-2 text-muted">
      <span className={cn('tabular-nums', trendColors[variant])}>{percentageText}</span>
      <span>·</span>
      <span>{t('portfolio.today')}</span>
      <ChevronRight size={16} className="transition-colors group-hover:text-base" />
    </span>
  )
}
