import type { Intent } from '#core/model/coin-api.ts'

/** A payment from one address, which may carry data. */
export type BitcoinIntent = Intent<{ type: string; opReturnData?: Uint8Array }>
