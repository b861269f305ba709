const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Such as "01d 00h 05m 00s", from the first part that is not 0. */
export function getOfferTimeRemaining(
  expiresAtMicros: number,
  isForced = false,
  now = Date.now(),
): { timeRemaining: string; isExpired: boolean } {
  const rest = expiresAtMicros / 1000 - now
  if (isForced || rest <= 0) return { timeRemaining: '', isExpired: true }
  const parts: [number, string][] = [
    [Math.floor(rest / DAY), 'd'],
    [Math.floor((rest % DAY) / HOUR), 'h'],
    [Math.floor((rest % HOUR) / MINUTE), 'm'],
    [Math.floor((rest % MINUTE) / SECOND), 's'],
  ]
  const first = parts.findIndex(([count]) => count > 0)
  const shown = parts.slice(first < 0 ? -1 : first)
  const timeRemaining = shown
    .map(([count, unit]) => String(count).padStart(2, '0') + unit)
    .join(' ')
  return { timeRemaining, isExpired: false }
}
