import {
  getAccountCurrency,
  getMainAccount,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { EVERYTHING } from '#core/currencies/currency-patterns.ts'
import type { MethodParams, WalletApiWalletHandlers } from '../server/method-table.ts'
import { genericError } from '../server/rpc-errors.ts'
import type { AskUser, MessageFromApp, WalletApiUiHooks } from '../types/ui-hooks.ts'
import type { WalletApiAccount } from '../types/wallet-api-account.ts'
import { toWalletApiAccount } from './app-accounts.ts'
import { isCurrencyOfApp, narrowPatterns } from './app-currencies.ts'
import { type AppHost, getAppAccount } from './app-host.ts'
import { prepareAppMessage } from './prepare-app-message.ts'
import { getAccountPublicKey } from './public-key.ts'
import { findTarget, toDialogAccount } from './token-target.ts'
import { withReports } from './tracker.ts'
import { withKovaAppContext } from './with-app-context.ts'

export function createAccountHandlers(host: AppHost): WalletApiWalletHandlers {
  const { requestAccount, receive, signMessage } = host.uiHooks
  return {
    'account.getPublicKey': ({ accountId }) =>
      withReports(host, 'accountGetPublicKey', () =>
        getAccountPublicKey(getAppAccount(host, accountId).mainAccount),
      ),
    ...(requestAccount && {
      'account.request': wish => handleAccountRequest(host, wish, requestAccount),
    }),
    ...(receive && { 'account.receive': request => handleReceive(host, request, receive) }),
    ...(signMessage && {
      'message.sign': request => handleSignMessage(host, request, signMessage),
    }),
  }
}

/** The user picks: no method lists the accounts. */
async function handleAccountRequest(
  host: AppHost,
  wish: MethodParams<'account.request'>,
  askUser: NonNullable<WalletApiUiHooks['requestAccount']>,
): Promise<WalletApiAccount> {
  const page = host.getPage()
  const currencyIds = listOfferedIds(host, wish)
  if (currencyIds?.length === 0) throw genericError('the app may see none of these currencies')
  const { account, parentAccount } = await page.ask(askUser, { ...wish, currencyIds })
  if (!isCurrencyOfApp(host.manifest, getAccountCurrency(account).id)) {
    throw genericError('the app may not see this account')
  }
  host.rememberChosen(getMainAccount(account, parentAccount))
  return toWalletApiAccount(host.getWalletState(), account, parentAccount)
}

/** Ids and patterns; nothing when the app may see all and asks for none in particular. */
function listOfferedIds(
  host: AppHost,
  { currencyIds = [], areCurrenciesFiltered }: MethodParams<'account.request'>,
): string[] | undefined {
  const patterns = areCurrenciesFiltered
    ? currencyIds.filter(id => isCurrencyOfApp(host.manifest, id))
    : narrowPatterns(host.manifest)
  return patterns.includes(EVERYTHING) ? undefined : patterns
}

function handleReceive(
  host: AppHost,
  { accountId, tokenCurrency }: MethodParams<'account.receive'>,
  askUser: NonNullable<WalletApiUiHooks['receive']>,
): Promise<string> {
  const page = host.getPage()
  return withReports(host, 'receive', async () => {
    const account = getAppAccount(host, accountId)
    const target = await findTarget(host, account, tokenCurrency)
    const address = account.mainAccount.freshAddress
    return page.askForDevice(askUser, { ...toDialogAccount(target), address })
  })
}

function handleSignMessage(
  host: AppHost,
  { accountId, message, options }: MethodParams<'message.sign'>,
  askUser: AskUser<MessageFromApp, string>,
): Promise<string> {
  const page = host.getPage()
  return withKovaAppContext(host.manifest, () =>
    withReports(host, 'signMessage', async () => {
      const { account } = getAppAccount(host, accountId)
      if (hasTokenAccountType(account)) throw new Error('account provided should be the main one')
      const prepared = await prepareAppMessage(account, message)
      return page.askForDevice(askUser, { account, message: prepared, options })
    }),
  )
}
