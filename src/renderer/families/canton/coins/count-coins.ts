import { getCantonResources, getInstrumentKey } from '#coins/canton/account.ts'
import type { CantonConfig } from '#coins/canton/config.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

/** From this many on, payments can fail. */
export const TOO_MANY_COINS = 25
/** From this many on, it is time to join them. */
export const MANY_COINS = 11

/** Of how many single coins an account's balance consists. */
export function countCoins(account: AccountLike, parentAccount?: Account | null): number {
  const main = getMainAccount(account, parentAccount)
  const config = getCurrencyConfigForIdSafe<CantonConfig>(main.currency.id)
  const key =
    account.type === 'TokenAccount'
      ? getInstrumentKey({
          id: account.token.tokenIdentifier ?? account.token.name,
          admin: account.token.contractAddress,
        })
      : (config?.nativeInstrumentId ?? '')
  return getCantonResources(main)?.instrumentUtxoCounts[key] ?? 0
}
