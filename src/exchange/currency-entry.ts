import { ownValue } from '#core/collections/own-value.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Exchange } from './types/exchange.ts'

type ExchangeAccounts = Pick<Exchange, 'fromAccount' | 'toAccount'>

/** By the ids of coins: what holds for the coin itself, and what for the tokens on its chain. */
export type CurrencyEntries<Entry> = Record<'coins' | 'tokens', Record<string, Entry>>

/** Only a swap has an account that receives. */
export const isSwapPayload = (value: unknown): value is Required<ExchangeAccounts> =>
  typeof value === 'object' && value !== null && 'toAccount' in value

/** The first that is listed. Tokens count before coins, and what is paid before what is received. */
export function findExchangeCurrencyEntry<Entry>(
  { fromAccount, toAccount }: ExchangeAccounts,
  { coins, tokens }: CurrencyEntries<Entry>,
): Entry | undefined {
  const accounts = [fromAccount, toAccount].filter(account => account !== undefined)
  const find = (list: Record<string, Entry>, getId: (account: AccountLike) => string | undefined) =>
    accounts.map(account => ownValue(list, getId(account) ?? '')).find(entry => entry !== undefined)
  return (
    find(tokens, account =>
      account.type === 'TokenAccount' ? account.token.parentCurrencyId : undefined,
    ) ?? find(coins, account => (account.type === 'Account' ? account.currency.id : undefined))
  )
}
