import { validate as isUuid } from 'uuid'
import { z } from 'zod'
import { appLogger } from '#core/log/app-logger.ts'
import { resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import { type AppAccount, accountsOfApp } from '../handlers/app-accounts.ts'
import { toDialogAccount } from '../handlers/token-target.ts'
import { isDappManifest } from '../manifests/app-url.ts'
import type { AppPage } from '../server/app-page.ts'
import type {
  WalletApiRequestHandler,
  WalletApiRequestHandlers,
} from '../server/wallet-api-server.ts'
import type { AskUser } from '../types/ui-hooks.ts'
import { readConfirmationDialog, readInfoDialog, readMenuOptions } from './dialog-params.ts'
import { getSpotPrices } from './spot-prices.ts'
import { startTradeExchange } from './start-trade-exchange.ts'
import type { TradeHost } from './trade-host.ts'

/** Most ids in one request. */
const LONGEST_LIST = 1000

type Params = Record<string, unknown>

/** What the wallet does for apps that trade, beyond the wallet API that all apps have. */
export function createTradeHandlers(host: TradeHost): WalletApiRequestHandlers {
  return {
    'custom.navigate': handle((params, page) => navigate(host, page, params)),
    'custom.getFunds': handle((params, page) => showNoFunds(host, page, params)),
    'custom.getAccountIdFormats': handle(params => listAccountIdFormats(host, params)),
    'custom.syncAccount': handle(params => syncAccounts(host, params)),
    'custom.getSpotPrices': handle(params => getSpotPrices(spotPricesSchema.parse(params))),
    'custom.exchange.start': handle((params, page) => startTradeExchange(host, page, params)),

    'custom.dialog.info': handle((params, page) =>
      show(page, host.showInfo, readInfoDialog(params, host.getTrustedHosts())),
    ),
    'custom.dialog.confirmation': handle(async (params, page) => ({
      confirmed: (await askOrLeave(page, host.confirm, readConfirmationDialog(params))) ?? false,
    })),
    'custom.dialog.menu': handle(async (params, page) => {
      const options = readMenuOptions(params)
      return { selectedOptionId: (await askOrLeave(page, host.chooseOption, { options })) ?? null }
    }),
  }
}

const spotPricesSchema = z.object({
  currencyIds: z.array(z.unknown()).max(LONGEST_LIST),
  counterValue: z.string(),
})

function handle(answer: (params: Params | undefined, page: AppPage) => unknown) {
  const handler: WalletApiRequestHandler = ({ params }, { config }) =>
    answer(params as Params | undefined, config.page)
  return handler
}

async function navigate(host: TradeHost, page: AppPage, params: Params = {}) {
  const { action, currencyId, accountId, source } = params
  if (!action) throw new Error('Missing action parameter')
  page.assertOpen()
  if (action === 'go-back') {
    host.goBack()
    return { success: true }
  }
  if (action !== 'redirect-provider') throw new Error('Unknown navigation action')
  if (!currencyId) throw new Error('Missing currencyId parameter')
  if (!accountId) throw new Error('Missing accountId parameter')
  if (!isAccountId(accountId)) throw new Error('Invalid accountId format')
  const account = findAccount(host, accountId)
  if (!account) throw new Error(`No matching account found for currency ${currencyId}`)
  const redirect = { ...toDialogAccount(account), ...(typeof source === 'string' && { source }) }
  const leave: AskUser<typeof redirect, never> = ({ onError }) => {
    host.redirectToProvider(redirect)
    onError(new Error('the user was led away'))
  }
  await show(page, leave, redirect)
  return { success: true }
}

async function showNoFunds(host: TradeHost, page: AppPage, params: Params = {}): Promise<void> {
  const { accountId } = params
  if (!accountId) throw new Error('accountId is required')
  try {
    if (!isAccountId(accountId)) throw new Error('Invalid accountId')
    const account = findAccount(host, accountId)
    if (!account) throw new Error('Account not found')
    await show(page, host.showNoFunds, toDialogAccount(account))
  } catch (error) {
    appLogger.error('Error in custom.getFunds handler', undefined, error)
    throw error
  }
}

/** Dapps know accounts by an id of their own kind. */
function listAccountIdFormats({ findManifest }: TradeHost, { kovaAppIds }: Params = {}) {
  if (!kovaAppIds) throw new Error('Missing kovaAppIds parameter')
  if (!Array.isArray(kovaAppIds)) throw new Error('kovaAppIds must be an array')
  const ids = z.array(z.string()).max(LONGEST_LIST).parse(kovaAppIds)
  return Object.fromEntries(
    ids.map(id => {
      const manifest = findManifest(id)
      return [id, !manifest || isDappManifest(manifest) ? 'encoded' : 'uuid']
    }),
  )
}

function syncAccounts(host: TradeHost, { fromAccountId, toAccountId }: Params = {}): void {
  if (!fromAccountId || !toAccountId) {
    throw new Error('Missing fromAccountId or toAccountId parameter')
  }
  const accounts = [fromAccountId, toAccountId].flatMap(id => findAccount(host, id) ?? [])
  host.syncAccounts([...new Set(accounts.map(({ mainAccount }) => mainAccount.id))])
}

/** Only among those that the app may know of. */
function findAccount({ manifest, getAccounts }: TradeHost, id: unknown): AppAccount | undefined {
  return isAccountId(id)
    ? resolveWalletApiAccountId(accountsOfApp(manifest, getAccounts()), id)
    : undefined
}

const isAccountId = (id: unknown): id is string => isUuid(id)

/**
 * Shows what needs no answer, so that the app goes on at once. Its next question still has to wait
 * until the user has closed this one, or they would never get out.
 */
function show<Question extends object>(
  page: AppPage,
  askUser: AskUser<Question, never>,
  question: Question,
): Promise<void> {
  return new Promise((resolve, reject) => {
    const open: typeof askUser = question => {
      askUser(question)
      resolve()
    }
    page.ask(open, question).catch(reject)
  })
}

/** Nothing when the user leaves without an answer. */
async function askOrLeave<Question extends object, Answer>(
  page: AppPage,
  askUser: AskUser<Question, Answer>,
  question: Question,
): Promise<Answer | undefined> {
  let isOpen = false
  const open: typeof askUser = question => {
    isOpen = true
    askUser(question)
  }
  try {
    return await page.ask(open, question)
  } catch (error) {
    if (!isOpen) throw error // the app has another question open
    return undefined
  }
}
