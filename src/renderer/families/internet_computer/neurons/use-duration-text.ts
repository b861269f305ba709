import { DAY } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'

/** In seconds, the largest first. */
const units = [
  ['years', 31_557_600],
  ['months', 2_629_800],
  ['days', DAY],
  ['hours', 3600],
  ['minutes', 60],
] as const

/** The two largest parts of it. */
export function useDurationText(): (seconds: number) => string {
  const { t } = useTranslation()
  return seconds => {
    let rest = Math.round(seconds)
    const parts = units.flatMap(([unit, length]) => {
      const count = Math.floor(rest / length)
      rest -= count * length
      return count > 0 ? [t(`internetComputer.duration.${unit}`, { count })] : []
    })
    return parts.slice(0, 2).join(', ') || t('internetComputer.duration.lessThanAMinute')
  }
}
