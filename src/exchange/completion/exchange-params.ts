import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { type KnownAccount, resolveWalletApiAccountId } from '../known-accounts.ts'
import type { ExchangeParams } from '../types/exchange.ts'
import { ExchangeType, type ExchangeTypeName } from '../types/exchange-type.ts'
import { ExchangeError } from './exchange-errors.ts'

/** What an app asks for. Accounts have the ids that apps know. */
export type ExchangeRequest = {
  exchangeType: ExchangeTypeName
  provider: string
  fromAccountId?: string
  toAccountId?: string
  /** The token to receive, beside the account of its chain. */
  tokenCurrency?: string
}

export async function getExchangeParamsForSwap(
  request: ExchangeRequest,
  accounts: readonly KnownAccount[],
): Promise<Required<ExchangeParams>> {
  const { exchangeType, provider, fromAccountId, toAccountId, tokenCurrency } = request
  if (!('fromAccountId' in request && 'toAccountId' in request)) {
    throw new ExchangeError('WRONG_SWAP_PARAMS', { params: request })
  }
  const from = findAccount(accounts, fromAccountId)
  const to =
    exchangeType === 'SWAP' && toAccountId
      ? await findReceiver(findAccount(accounts, toAccountId), tokenCurrency)
      : undefined
  return {
    exchangeType: ExchangeType[exchangeType],
    provider,
    exchange: {
      fromAccount: from.account,
      fromParentAccount: from.mainAccount,
      fromCurrency: getAccountCurrency(from.account),
      ...(to && {
        toAccount: to.account,
        toParentAccount: to.mainAccount,
        toCurrency: getAccountCurrency(to.account),
      }),
    },
  }
}

/** Of a sale or a payment to a provider, whose account may still be chosen. */
export function getExchangeParams(
  request: ExchangeRequest,
  accounts: readonly KnownAccount[],
): Omit<ExchangeParams, 'exchange'> & Partial<Pick<ExchangeParams, 'exchange'>> {
  const { exchangeType, provider, fromAccountId } = request
  if (!('provider' in request)) {
    const code = exchangeType === 'SELL' ? 'WRONG_SELL_PARAMS' : 'WRONG_FUND_PARAMS'
    throw new ExchangeError(code, { params: request })
  }
  const params = { exchangeType: ExchangeType[exchangeType], provider }
  if (!fromAccountId) return params
  const { account, parentAccount } = findAccount(accounts, fromAccountId)
  return {
    ...params,
    exchange: {
      fromAccount: account,
      ...(parentAccount && { fromParentAccount: parentAccount }),
      fromCurrency: getAccountCurrency(account),
    },
  }
}

function findAccount(accounts: readonly KnownAccount[], accountId = ''): KnownAccount {
  const account = resolveWalletApiAccountId(accounts, accountId)
  if (!account) throw new ExchangeError('ACCOUNT_ID_NOT_FOUND', { accountId })
  return account
}

/** The account of a token that may still hold nothing. */
async function findReceiver(to: KnownAccount, tokenId: string | undefined): Promise<KnownAccount> {
  if (!tokenId || (hasTokenAccountType(to.account) && to.account.token.id === tokenId)) return to
  const token = await getCryptoAssetsStore().findTokenById(tokenId)
  if (token?.parentCurrencyId !== to.mainAccount.currency.id) return to
  return { ...to, account: getTokenAccount(to.mainAccount, token) }
}
