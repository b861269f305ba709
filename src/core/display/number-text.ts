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

function getFormatter(locale = 'en', useGrouping: boolean): Intl.NumberFormat {
  const key = `${locale} ${useGrouping}`
  const known = formatters.get(key)
  if (known) return known
  // Decimals are written without Intl, which knows too few of them: always in Latin digits.
  const formatter = new Intl.NumberFormat(locale, { useGrouping, numberingSystem: 'latn' })
  formatters.set(key, formatter)
  return formatter
}
