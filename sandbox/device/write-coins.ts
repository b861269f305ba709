import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'

/** The whole amount in coins, as devices show it. */
export function writeCoins(currencyId: string, smallestUnits: bigint | string): string {
  const { units, ticker } = getCryptoCurrencyById(currencyId)
  const amount = new BigNumber(String(smallestUnits)).shiftedBy(-(units[0]?.magnitude ?? 0))
  return `${amount.toFixed()} ${ticker}`
}
