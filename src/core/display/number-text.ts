/** Formatters are slow to make, and lists write thousands of amounts. */
const formatters = new Map<string, Intl.NumberFormat>()

export function formatInteger(
  value: bigint,
  { locale, useGrouping = true }: { locale?: string; useGrouping?: boolean },
): string {
  return getFormatter(locale, useGrouping).format(value)
}

export function getDecimalSeparator(locale?: string): string {
  const parts = getFormatter(locale, true).formatToParts(0.5)
  return parts.find(part => part.type === 'decimal')?.value ?? '.'
}

const percentFormatters = new Map<string, Intl.NumberFormat>()

/** "4.50%", or as the user's region writes it. With `leastDecimals` 0 it has no zeros at its end. */
export function formatPercent(percentPoints: number, locale = 'en', leastDecimals = 2): string {
  const key = `${locale} ${leastDecimals}`
  const formatter =
    percentFormatters.get(key) ??
    new Intl.NumberFormat(locale, {
      style: 'percent',
      minimumFractionDigits: leastDecimals,
      maximumFractionDigits: 2,
      signDisplay: 'negative',
      numberingSystem: 'latn',
    })
  percentFormatters.set(key, formatter)
  return formatter.format(percentPoints / 100)
}

function getFormatter(locale = 'en', useGrouping: boolean): Intl.NumberFormat {
  const key = `${locale} ${useGrouping}`
  const known = formatters.get(key)
  if (known) return known
  // Decimals are written without Intl, which knows too few of them: always in Latin digits.
  const formatter = new Intl.NumberFormat(locale, { useGrouping, numberingSystem: 'latn' })
  formatters.set(key, formatter)
  return formatter
}
