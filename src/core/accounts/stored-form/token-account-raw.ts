import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { log } from '#core/log/log.ts'
import type { TokenAccount } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { TokenAccountRaw } from '#core/model/account-raw.ts'
import { readWhenAsked } from '../read-when-asked.ts'
import { fromHoldingRaw, readOlderMovements, readOperations, toHoldingRaw } from './holding-raw.ts'

/** Undefined when nobody knows the token. */
export async function fromTokenAccountRaw(
  raw: TokenAccountRaw,
  hooks: AccountRawHooks,
): Promise<TokenAccount | undefined> {
  // The stored token comes first: a start must neither wait for a service nor fail without one.
  const token = raw.token ?? (await findToken(raw.tokenId))
  if (!token) return undefined
  const account: TokenAccount = {
    type: 'TokenAccount',
    ...fromHoldingRaw(raw, hooks),
    parentId: raw.parentId,
    token,
    ...(raw.details && { details: raw.details }),
    ...(raw.isGivenUp && { isGivenUp: true }),
  }
  readWhenAsked(account, 'operations', () => readOperations(raw, hooks))
  readOlderMovements(account, raw)
  hooks.assignFromTokenAccountRaw?.(raw, account)
  return account
}

export function toTokenAccountRaw(account: TokenAccount, hooks: AccountRawHooks): TokenAccountRaw {
  const raw: TokenAccountRaw = {
    type: 'TokenAccountRaw',
    ...toHoldingRaw(account, hooks),
    parentId: account.parentId,
    tokenId: account.token.id,
    token: account.token,
    ...(account.details && { details: account.details }),
    ...(account.isGivenUp && { isGivenUp: true }),
  }
  hooks.assignToTokenAccountRaw?.(account, raw)
  return raw
}

async function findToken(id: string): Promise<TokenCurrency | undefined> {
  try {
    return await getCryptoAssetsStore().findTokenById(id)
  } catch (error) {
    log('accounts', `token ${id} cannot be looked up`, error)
    return undefined
  }
}
