import type { CurrencyConfig } from '#core/config/currency-config.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type CantonConfig = CurrencyConfig & {
  /** Between the wallet and the ledger: prepares transactions, takes signed ones, keeps the history. */
  gatewayUrl: string
  nativeInstrumentId: string
  /** Who issues it. Without this, the name alone tells the coin from what others issue. */
  nativeInstrumentAdmin?: string
  /** What the coin's own balance must keep, in its smallest unit. */
  minReserve: string | number
  /** In whole coins, in place of the estimate. */
  fee?: number
  /**
   * Programs of the ledger that may run in a transaction that the wallet signs. Others can bear the same
   * names, and act with the user's rights.
   */
  trustedPackages: string[]
}

const shared: CantonConfig = {
  status: { type: 'active' },
  gatewayUrl: '',
  nativeInstrumentId: 'Amulet',
  minReserve: 0,
  trustedPackages: [],
}

/** For the family's descriptor. */
export const cantonConfigDefaults = {
  config_currency_canton_network: shared,
  config_currency_canton_network_testnet: shared,
  config_currency_canton_network_devnet: shared,
}

/** Anybody can issue something else under the coin's name. */
export function isNativeInstrument(
  { nativeInstrumentId, nativeInstrumentAdmin }: CantonConfig,
  id: string,
  admin: string | null | undefined,
): boolean {
  const isIssuer = !nativeInstrumentAdmin || !admin || admin === nativeInstrumentAdmin
  return id === nativeInstrumentId && isIssuer
}

export const readCantonConfig = (context: CoinApiContext): Promise<CantonConfig> => context.config()

/** The ledger keeps ten decimals, the wallet's unit has 38. */
export const LEDGER_DECIMALS = 10
export const UNIT_DECIMALS = 38
export const SMALLEST_AMOUNT = 10n ** BigInt(UNIT_DECIMALS - LEDGER_DECIMALS)
