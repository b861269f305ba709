import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { type AppContext, StatusError } from '../../../device/device-app.ts'
import type { ChainRules } from '../chain/chain-rules.ts'

/** One run of the app, which serves one currency. */
export type BitcoinApp = {
  currency: CryptoCurrency
  rules: ChainRules
  confirm: AppContext['confirm']
}

/** Ends the exchange when the wallet says what cannot be true. */
export function requireData(isRight: unknown): asserts isRight {
  if (!isRight) throw new StatusError(StatusCodes.INCORRECT_DATA)
}
