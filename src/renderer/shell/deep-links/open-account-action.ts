import {
  flattenAccounts,
  getAccountCurrency,
  getParentAccount,
} from '#core/accounts/account-parts.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { parseCurrencyUnit } from '#core/display/amount-text.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'

export type AccountAction = 'send' | 'receive' | 'delegate'

type SendParameters = {
  account?: AccountLike
  parentAccount?: Account | undefined
  recipient?: string | undefined
  /** As written in the request, in whole coins. */
  amount?: string | undefined
}

export type AccountActionContext = {
  dispatch: AppDispatch
  accounts: Account[]
  openAddAccountFlow(
    currency: CryptoOrTokenCurrency,
    onAccount: (account: AccountLike, parentAccount?: Account) => void,
  ): void
  openAssetFlow(): void
  openSendFlow(parameters: SendParameters): void
}

/** What was asked for last takes the place of all that still waits. */
let latestRequest: object | undefined

/** Follows a request from outside, such as a link. Whatever it names wrongly is left to the user. */
export async function openAccountActionForCurrency(
  action: AccountAction,
  currencyId: string | undefined,
  recipient: unknown,
  amount: unknown,
  context: AccountActionContext,
): Promise<void> {
  const { accounts, openAddAccountFlow, openAssetFlow } = context
  const request = { recipient: asText(recipient), amount: asText(amount) }
  latestRequest = request
  if (!currencyId) return openWithoutAccount(action, request, context)

  const open = (account: AccountLike, parentAccount = getParentAccount(account, accounts)) => {
    if (account.type === 'TokenAccount' && !parentAccount) return
    openForAccount(action, { ...request, account, parentAccount }, context)
  }
  const coin = findCryptoCurrencyById(currencyId)
  const { id } = coin ?? { id: currencyId }
  const account = flattenAccounts(accounts).find(one => getAccountCurrency(one).id === id)
  if (account) return open(account)

  const currency = coin ?? (await findToken(currencyId))
  if (latestRequest !== request) return
  if (currency) openAddAccountFlow(currency, open)
  else openAssetFlow()
}

function openWithoutAccount(
  action: AccountAction,
  request: SendParameters,
  { dispatch, openSendFlow }: AccountActionContext,
): void {
  if (action === 'send') openSendFlow(request)
  else if (action === 'delegate') dispatch(openModal('MODAL_DELEGATE'))
  else dispatch(openModal('MODAL_RECEIVE', { shouldUseReceiveOptions: false }))
}

function openForAccount(
  action: AccountAction,
  parameters: SendParameters & { account: AccountLike },
  { dispatch, openSendFlow }: AccountActionContext,
): void {
  const { account, amount } = parameters
  const unit = getAccountCurrency(account).units[0]
  const data = { ...parameters, amount: amount ? parseCurrencyUnit(unit, amount) : undefined }
  if (action === 'send') openSendFlow(parameters)
  else if (action === 'delegate') dispatch(openModal('MODAL_DELEGATE', data))
  else dispatch(openModal('MODAL_RECEIVE', { ...data, shouldUseReceiveOptions: false }))
}

async function findToken(id: string): Promise<TokenCurrency | undefined> {
  try {
    return await getCryptoAssetsStore().findTokenById(id)
  } catch (error) {
    appLogger.warn('a requested currency cannot be looked up', error)
    return undefined
  }
}

function asText(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined
}
