import {
  isCurrencyEnabled,
  listSupportedCryptoCurrencies,
} from '#core/coin-modules/supported-currencies.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import {
  type CryptoOrTokenCurrency,
  getCurrencyColor,
  isTokenCurrency,
  type TokenCurrency,
  type Unit,
} from '#core/currencies/currency.ts'
import {
  EVERYTHING,
  getChainOfPattern,
  isCurrencyAmong,
} from '#core/currencies/currency-patterns.ts'
import { toAppFamily } from '../manifests/family-names.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import { fetchTokensOfFamily, type TokensDispatch } from './network-tokens.ts'

type AppCurrencies = Pick<KovaAppManifest, 'currencies'>

export function isCurrencyOfApp(manifest: AppCurrencies, currencyId: string): boolean {
  return isCurrencyAmong(getPatterns(manifest), currencyId)
}

/** The app's own patterns, or those of the asked ids and patterns that lie within them. */
export function narrowPatterns(manifest: AppCurrencies, asked?: readonly string[]): string[] {
  const allowed = getPatterns(manifest)
  if (!asked) return allowed
  return allowed.flatMap(pattern => {
    if (pattern === EVERYTHING) return asked
    const chain = getChainOfPattern(pattern)
    return asked.filter(id => id === pattern || (chain !== undefined && id.startsWith(`${chain}/`)))
  })
}

export type CurrencySource = {
  dispatch: TokensDispatch
  /** Coins that no app is told of. */
  hiddenCurrencyIds?: ReadonlySet<string>
}

/** The coins, then the tokens that are named, then those of whole chains. */
export async function listAppCurrencies(
  patterns: readonly string[],
  { dispatch, hiddenCurrencyIds }: CurrencySource,
): Promise<CryptoOrTokenCurrency[]> {
  const hasAll = patterns.includes(EVERYTHING)
  const chains = patterns.flatMap(pattern => getChainOfPattern(pattern) ?? [])
  const named = patterns.filter(pattern => pattern !== EVERYTHING && !getChainOfPattern(pattern))
  const coinIds = new Set([...chains, ...named])

  const coins = listSupportedCryptoCurrencies().filter(
    coin =>
      isCurrencyEnabled(coin) &&
      !hiddenCurrencyIds?.has(coin.id) &&
      (hasAll || coinIds.has(coin.id)),
  )
  const families = new Set(hasAll ? coins.map(({ family }) => family) : chains)
  const [tokens, ...families_] = await Promise.all([
    findTokens(named.filter(id => id.includes('/'))),
    ...[...families].map(family => fetchTokensOfFamily(dispatch, family)),
  ])
  return [...coins, ...tokens, ...families_.flat()]
}

const TOKENS_AT_A_TIME = 10

async function findTokens(ids: string[]): Promise<TokenCurrency[]> {
  const found: TokenCurrency[] = []
  for (let start = 0; start < ids.length; start += TOKENS_AT_A_TIME) {
    const answers = await Promise.allSettled(
      ids
        .slice(start, start + TOKENS_AT_A_TIME)
        .map(id => getCryptoAssetsStore().findTokenById(id)),
    )
    // One that cannot be read does not keep the app from the others.
    found.push(...answers.flatMap(answer => ('value' in answer && answer.value) || []))
  }
  return found
}

function getPatterns({ currencies }: AppCurrencies): string[] {
  return currencies === '*' ? [EVERYTHING] : currencies
}

type WalletApiCurrency = {
  id: string
  name: string
  ticker: string
  color: string
  units: Pick<Unit, 'name' | 'code' | 'magnitude'>[]
} & (
  | { type: 'CryptoCurrency'; family: string }
  | { type: 'TokenCurrency'; standard: string; contract: string; parent: string }
)

export function toWalletApiCurrency(currency: CryptoOrTokenCurrency): WalletApiCurrency {
  const { id, name, ticker, units } = currency
  const common = {
    id,
    name,
    ticker,
    color: getCurrencyColor(currency),
    units: units.map(({ name, code, magnitude }) => ({ name, code, magnitude })),
  }
  if (!isTokenCurrency(currency)) {
    return { type: 'CryptoCurrency', ...common, family: toAppFamily(currency.family) }
  }
  const { contractAddress, parentCurrencyId, tokenType } = currency
  return {
    type: 'TokenCurrency',
    ...common,
    standard: tokenType.toUpperCase(),
    contract: contractAddress,
    parent: parentCurrencyId,
  }
}
