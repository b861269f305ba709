import { useTranslation } from '#core/display/use-translation.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Says how long ago something was; after a week, when. */
export function useRelativeDateFormatter(): (date: Date) => string {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  return date => {
    const now = new Date()
    const age = now.getTime() - date.getTime()
    const ago = (unit: string, length: number) =>
      t(`newSendFlow.relativeDate.${unit}Ago`, { count: Math.max(1, Math.floor(age / length)) })
    if (Number.isNaN(age)) return ''
    if (age <= 0) return t('newSendFlow.relativeDate.justNow')
    if (age < HOUR) return ago('minutes', MINUTE)
    if (age < DAY) return ago('hours', HOUR)
    if (age < 7 * DAY) return ago('days', DAY)
    const isThisYear = date.getFullYear() === now.getFullYear()
    return date.toLocaleDateString(locale, {
      day: 'numeric',
      month: 'short',
      ...(!isThisYear && { year: '2-digit' }),
    })
  }
}
