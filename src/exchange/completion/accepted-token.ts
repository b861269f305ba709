import { answerInTime } from '#core/async/retry.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { findCoinModule } from '#core/coin-modules/coin-module-registry.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { loadChainModules } from '#core/generic-bridge/chain-module.ts'
import { getAssetKey } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account } from '#core/model/account.ts'
import { TokenNotAcceptedYet } from './exchange-errors.ts'

/** Milliseconds. An offer does not hold much longer. */
const LONGEST_WAIT = 10_000

/** The provider could pay out nothing, and would have the money. Without an answer, the swap goes on. */
export async function requireAccepted(receiver: Account, token: TokenCurrency): Promise<void> {
  const family = getFamilyOfAccount(receiver)
  if (!findCoinModule(family)?.mustAcceptToken?.(receiver, token)) return
  const isAccepted = await answerInTime(isTokenAccepted(family, receiver, token), LONGEST_WAIT)
  if (isAccepted === false) throw new TokenNotAcceptedYet(undefined, { ticker: token.ticker })
}

/** Only the chain knows: the wallet's own list lacks what is hidden, and keeps what was given up. */
async function isTokenAccepted(
  family: string,
  { currency, freshAddress, blockHeight }: Account,
  token: TokenCurrency,
): Promise<boolean | undefined> {
  const { api, context, hooks } = (await loadChainModules(family))(currency)
  const asset = hooks.getAssetFromToken?.(token, freshAddress)
  if (!asset) return undefined
  // Tokens that need no consent are looked for since the last sync, and not in the whole past.
  const options = hooks.balanceOptions && {
    ...hooks.balanceOptions,
    scanAssetsMinHeight: blockHeight,
  }
  const balances = await api.getBalance(context, freshAddress, options)
  return balances.some(balance => getAssetKey(balance.asset) === getAssetKey(asset))
}
