/** The whole amount in words, without rounding. */
export function writeAmount(amount: bigint, decimals: number, ticker: string): string {
  const digits = amount.toString().padStart(decimals + 1, '0')
  const whole = digits.slice(0, digits.length - decimals)
  const part = digits.slice(digits.length - decimals).replace(/0+$/, '')
  return `${whole}${part && `.${part}`} ${ticker}`
}

/** From here on an allowance has no limit in practice. */
export const NO_LIMIT = 2n ** 255n

export const writeTime = (seconds: bigint) =>
  seconds < 8_640_000_000_000n
    ? new Date(Number(seconds) * 1000).toISOString().replace('.000Z', ' UTC').replace('T', ' ')
    : 'No end'
