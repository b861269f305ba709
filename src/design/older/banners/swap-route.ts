import { isAccountEmpty } from '#core/accounts/account-state.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'

/** What events around swapping carry. */
export const swapEventProperties = { swapVersion: '2.35', flow: 'swap', kova_app: 'swap' }

export type SwapRouteOptions = {
  defaultCurrency: CryptoOrTokenCurrency
  fromPath: string
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
}

/** The state with which the route "/swap" opens. */
export function buildSwapDefaultParams(options: SwapRouteOptions) {
  const { defaultCurrency, fromPath, account, parentAccount } = options
  return {
    defaultAmountFrom: '0',
    from: fromPath,
    defaultCurrency: { toCurrencyId: defaultCurrency.id },
    ...(defaultCurrency.type === 'TokenCurrency' && {
      defaultToken: { toTokenId: defaultCurrency.id },
    }),
    ...(account && pickAccounts(account, parentAccount?.id)),
  }
}

/** A token account without a history gives way to the account that it belongs to. */
function pickAccounts(account: AccountLike, givenParentId: string | undefined) {
  const isToken = account.type === 'TokenAccount'
  const parentId = givenParentId ?? (isToken ? account.parentId : undefined)
  return parentId && isToken && isAccountEmpty(account)
    ? { defaultAccountId: parentId }
    : { defaultAccountId: account.id, defaultParentAccountId: parentId }
}
