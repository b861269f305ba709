type Translate = (key: string, values?: Record<string, unknown>) => string
type WriteDate = (date: Date) => string

export function parseCardDate(text: string): Date | undefined {
  const date = new Date(text)
  return Number.isNaN(date.getTime()) ? undefined : date
}

/** What is no date stays as it is. */
export function formatTransactionDate(text: string, write: WriteDate): string {
  const date = parseCardDate(text)
  return date ? write(date) : text
}

export function formatCardTime(text: string, locale?: string): string {
  const format = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  return parseCardDate(text)?.toLocaleTimeString(locale, format) ?? text
}

export function formatCardDayLabel(
  day: Date | undefined,
  t: Translate,
  write: WriteDate,
  now = new Date(),
): string {
  if (!day) return t('unknownDate')
  const near = findNearDay(day, now)
  return near ? t(near) : write(day)
}

export function formatCardDateTimeLabel(
  text: string,
  t: Translate,
  write: WriteDate,
  { now = new Date(), locale }: { now?: Date; locale?: string } = {},
): string {
  const date = parseCardDate(text)
  if (!date) return text
  const time = formatCardTime(text, locale)
  const near = findNearDay(date, now)
  return near ? t(`${near}At`, { time }) : t('dateTime', { date: write(date), time })
}

function findNearDay(date: Date, now: Date): 'today' | 'yesterday' | undefined {
  if (isSameDay(date, now)) return 'today'
  const before = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)
  return isSameDay(date, before) ? 'yesterday' : undefined
}

const isSameDay = (a: Date, b: Date) => startOfDay(a).getTime() === startOfDay(b).getTime()

const startOfDay = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate())

export type CardDayGroup<Item> = {
  /** Its start. Nothing for payments without a date. */
  day: Date | undefined
  items: Item[]
}

/** Items of one day that do not follow each other stand in groups of their own. */
export function groupByCardDay<Item extends { dateTime: string }>(
  items: readonly Item[],
): CardDayGroup<Item>[] {
  const groups: CardDayGroup<Item>[] = []
  for (const item of items) {
    const date = parseCardDate(item.dateTime)
    const day = date && startOfDay(date)
    const last = groups.at(-1)
    if (last && last.day?.getTime() === day?.getTime()) last.items.push(item)
    else groups.push({ day, items: [item] })
  }
  return groups
}
