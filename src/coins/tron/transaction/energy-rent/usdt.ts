import { BigNumber } from '#core/amounts/big-number.ts'
import type { Asset } from '#core/model/coin-api.ts'

/** What the service is paid in. */
export const USDT_TRC20 = {
  type: 'trc20',
  assetReference: 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
  name: 'Tether USD',
  unit: { name: 'USDT', code: 'USDT', magnitude: 6 },
} satisfies Asset

export const isUsdt = (code: string): boolean => code.toUpperCase() === USDT_TRC20.unit.code

/** Nothing for what is no price. */
export function usdtToBaseUnits(amount: string | number): bigint | undefined {
  const units = new BigNumber(amount).shiftedBy(USDT_TRC20.unit.magnitude)
  if (!units.isFinite() || units.lte(0)) return undefined
  return BigInt(units.toFixed(0, BigNumber.ROUND_UP))
}

export const writeUsdt = (baseUnits: bigint): string =>
  new BigNumber(String(baseUnits)).shiftedBy(-USDT_TRC20.unit.magnitude).toFixed()
