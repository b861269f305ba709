import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { isPublicKey } from '../address.ts'
import { readConfig } from '../config.ts'
import { fetchBalance } from '../node/proxy.ts'
import { parseAccountTokenEntries, readRestriction } from '../node/tokens.ts'

const native = { type: 'native' }

/** The coin comes first. */
export async function getBalance(
  { currencyId }: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const found = isPublicKey(address) ? undefined : await fetchBalance(currencyId, address)
  if (!found) return [{ value: 0n, asset: native }]
  const { minReserve, enableTokens } = readConfig(currencyId)
  const value = exactNumber.parse(found.accountAmount)
  const bound = value - exactNumber.parse(found.accountAtDisposal ?? found.accountAmount)
  const reserve = BigInt(minReserve)
  const locked = bound > reserve ? bound : reserve
  const coins = { value, asset: native, locked }
  return enableTokens ? [coins, ...listTokens(found.accountTokens ?? [])] : [coins]
}

function listTokens(accountTokens: unknown): Balance[] {
  const entries = parseAccountTokenEntries(accountTokens)
  if (!entries) throw new Error('The tokens of the account cannot be read')
  return entries.map(entry => {
    const asset = { type: 'plt', assetReference: entry.token.tokenId }
    const { balance } = entry.tokenAccountState
    if (!balance) return { value: 0n, asset, isUntold: true }
    return { value: balance.value, asset, details: readRestriction(entry) }
  })
}
