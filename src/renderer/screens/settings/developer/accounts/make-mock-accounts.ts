import { getDefaultAccountName } from '#core/accounts/account-name.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { listSupportedCryptoCurrencies } from '#core/coin-modules/supported-currencies.ts'
import { groupBy } from '#core/collections/group-by.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import {
  type CryptoCurrency,
  type CryptoOrTokenCurrency,
  isTokenCurrency,
  type TokenCurrency,
} from '#core/currencies/currency.ts'
import type { AssetsData } from '#core/market/assets-data.ts'
import { getTopAssets } from '#core/market/meta-assets.ts'
import { generateMockAccount, generateMockTokenAccount } from '#core/mock-bridge/mock-accounts.ts'
import type { Account } from '#core/model/account.ts'
import { exportAccountUserData, initialWalletState } from '#core/wallet-state/wallet-state.ts'
import type { AccountWithUserData } from '#renderer/shell/persistence/accounts/stored-account.ts'

const STOCKS = 20

export const stablecoinIds = [
  'ethereum/erc20/usd__coin',
  'ethereum/erc20/usd_tether__erc20_',
  'ethereum/erc20/dai_stablecoin_v2_0',
]

const withUserData = (account: Account): AccountWithUserData => [
  account,
  {
    ...exportAccountUserData(initialWalletState, { account }),
    name: `Made up ${getDefaultAccountName(account)}`,
  },
]

/** An account with these tokens. Each call makes another one. */
async function makeAccount(
  currency: CryptoCurrency,
  tokens: readonly TokenCurrency[] = [],
): Promise<AccountWithUserData> {
  const account = await generateMockAccount(crypto.randomUUID(), { currency })
  const own = tokens.map((token, index) => generateMockTokenAccount(index, account, token))
  return withUserData(own.length > 0 ? { ...account, subAccounts: own } : account)
}

export function makeRandomAccounts(count: number): Promise<AccountWithUserData[]> {
  const currencies = listSupportedCryptoCurrencies()
  const sample = () => {
    const currency = currencies[Math.floor(Math.random() * currencies.length)]
    if (!currency) throw new Error('Failed to sample currency')
    return makeAccount(currency)
  }
  return Promise.all(Array.from({ length: count }, sample))
}

/** `tokenIds` are separated by commas or spaces. Each goes to the account of its network. */
export async function makeChosenAccounts(
  currencies: readonly CryptoCurrency[],
  tokenIds: string,
): Promise<AccountWithUserData[]> {
  const tokens = await findTokens(tokenIds.split(/[\s,]+/).filter(Boolean))
  return Promise.all(
    currencies.map(currency =>
      makeAccount(
        currency,
        tokens.filter(({ parentCurrencyId }) => parentCurrencyId === currency.id),
      ),
    ),
  )
}

export async function makeEmptyAccount(): Promise<AccountWithUserData[]> {
  const currency = getCryptoCurrencyById('ethereum')
  const account = await generateMockAccount('eth-empty', { currency, operationsSize: 0 })
  const none = new BigNumber(0)
  return [withUserData({ ...account, balance: none, spendableBalance: none })]
}

/** One account for each, as if they came from different people. */
export async function makeStablecoinAccounts(): Promise<AccountWithUserData[]> {
  const tokens = await findTokens(stablecoinIds)
  return Promise.all(
    tokens.map(token => makeAccount(getCryptoCurrencyById(token.parentCurrencyId), [token])),
  )
}

export const makeTokenAccounts = (groups: readonly TokenGroup[]): Promise<AccountWithUserData[]> =>
  Promise.all(
    groups.map(({ parentCurrencyId, tokens }) =>
      makeAccount(getCryptoCurrencyById(parentCurrencyId), tokens),
    ),
  )

export type TokenGroup = { parentCurrencyId: string; tokens: TokenCurrency[] }

/** The tokens of the largest stocks, by their networks. */
export function groupStocks(data: AssetsData): TokenGroup[] {
  const currencies: Record<string, CryptoOrTokenCurrency | undefined> = data.cryptoOrTokenCurrencies
  const stocks = getTopAssets(data, STOCKS).flatMap(({ talisoId }) => {
    const currency = currencies[talisoId]
    return currency && isTokenCurrency(currency) ? [currency] : []
  })
  const groups = groupBy(stocks, ({ parentCurrencyId }) => parentCurrencyId)
  return [...groups].map(([parentCurrencyId, tokens]) => ({ parentCurrencyId, tokens }))
}

async function findTokens(ids: readonly string[]): Promise<TokenCurrency[]> {
  const store = getCryptoAssetsStore()
  return Promise.all(
    ids.map(async id => {
      const token = await store.findTokenById(id)
      if (!token) throw new Error(`No token is called ${id}`)
      return token
    }),
  )
}
