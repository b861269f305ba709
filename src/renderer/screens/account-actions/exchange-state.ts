import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

export type ExchangeMode = 'buy' | 'sell'

type ExchangeOptions = {
  currency: { id: string }
  /** The path to which the exchange leads back. */
  returnTo: string
  account?: AccountLike | undefined
  parentAccount?: Account | undefined
}

/** The state with which the route "/exchange" opens. Of a token account it names the parent. */
export function buildExchangeState(mode: ExchangeMode, options: ExchangeOptions) {
  const { currency, returnTo, account, parentAccount } = options
  return {
    currency: currency.id,
    mode,
    returnTo,
    ...(account && {
      account: hasTokenAccountType(account) ? (parentAccount?.id ?? account.parentId) : account.id,
    }),
  }
}

const sides = { buy: 'onRamp', sell: 'offRamp' }

/** The same while nobody knows what is to be traded, except maybe its ticker. */
export function buildOpenExchangeState(mode: ExchangeMode, returnTo: string, ticker?: string) {
  return {
    mode: sides[mode],
    returnTo,
    ...(ticker && { defaultTicker: ticker.toUpperCase() }),
  }
}
