import { z } from 'zod'
import type { Account, AccountLike } from '#core/model/account.ts'
import { toSwapHistoryEntry } from '#exchange/completion/swap-history-entry.ts'
import { type KnownAccount, resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import { addSwapToAccount } from '#exchange/swap-service/swap-history.ts'
import { accountsOfApp } from '#wallet-api/handlers/app-accounts.ts'
import type { AppPage } from '#wallet-api/server/app-page.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { AskUser } from '#wallet-api/types/ui-hooks.ts'
import {
  type CheckedPayment,
  describeFees,
  type FeeRequest,
  feeRequestSchema,
  preparePayment,
} from './fee-estimate.ts'
import { findTransaction } from './find-transaction.ts'

/** The user has closed the fees without changing them. */
export class FeesKept extends Error {}

export type FeesToEdit = CheckedPayment & {
  account: AccountLike
  parentAccount: Account | undefined
  swapVersion: string | undefined
}

export type SwapHost = {
  manifest: KovaAppManifest
  /** Those that the user has chosen for the page, as they are now. */
  getAccounts(): readonly Account[]
  updateAccount(accountId: string, update: (account: Account) => Account): void
  editFees: AskUser<FeesToEdit, CheckedPayment>
}

/** What the swap's page may ask beside the wallet API. */
export function createSwapHandlers(host: SwapHost): WalletApiRequestHandlers {
  return {
    'custom.getFee': ({ params }, { config }) =>
      getFee(host, config.page, feeRequestSchema.parse(params)),

    'custom.getTransactionByHash': async ({ params }) => {
      const { fromAccountId, transactionHash } = hashSchema.parse(params)
      const { mainAccount } = findAccount(host, fromAccountId)
      return findTransaction(mainAccount.currency, transactionHash)
    },

    'custom.saveSwapToHistory': async ({ params }) => saveSwap(host, params),
  }
}

const hashSchema = z.object({ fromAccountId: z.string(), transactionHash: z.string() })

const listAccounts = ({ manifest, getAccounts }: SwapHost) => accountsOfApp(manifest, getAccounts())

function findAccount(host: SwapHost, id: string): KnownAccount {
  const account = resolveWalletApiAccountId(listAccounts(host), id)
  if (!account) throw new Error(`accountId ${id} unknown`)
  return account
}

async function getFee(host: SwapHost, page: AppPage, request: FeeRequest) {
  const known = findAccount(host, request.fromAccountId)
  const payment = await preparePayment(known, request)
  const estimate = describeFees(payment, known.mainAccount, request)
  if (!request.openDrawer) return estimate
  const { account, parentAccount } = known
  const swapVersion = request.SWAP_VERSION ?? undefined
  try {
    const edited = await page.ask(host.editFees, {
      ...payment,
      account,
      parentAccount,
      swapVersion,
    })
    return describeFees(edited, known.mainAccount, request)
  } catch (error) {
    if (!(error instanceof FeesKept)) throw error
    const { feeStrategy, customFeeConfig } = request
    return { ...estimate, feesStrategy: feeStrategy ?? estimate.feesStrategy, customFeeConfig }
  }
}

const filled = z.string().min(1)
const savedSwapSchema = z.object({
  swap: z.object({
    provider: filled,
    swapId: filled,
    fromAmount: filled,
    toAmount: filled,
    fromAccountId: z.string().default(''),
    toAccountId: z.string().default(''),
    status: z
      .string()
      .nullish()
      .transform(status => status || undefined),
    finalAmount: z
      .string()
      .nullish()
      .transform(amount => amount || undefined),
  }),
  transaction_id: filled,
})

function saveSwap(host: SwapHost, params: unknown): void {
  const { data } = savedSwapSchema.safeParse(params)
  if (!data) throw new Error('Cannot save swap missing params')
  const { fromAccountId, toAccountId, ...swap } = data.swap
  const accounts = listAccounts(host)
  const from = resolveWalletApiAccountId(accounts, fromAccountId)
  const to = resolveWalletApiAccountId(accounts, toAccountId)
  if (!from || !to) throw new Error('Accounts not found')
  const entry = toSwapHistoryEntry(swap, data.transaction_id, from, to)
  host.updateAccount(from.mainAccount.id, account =>
    addSwapToAccount(account, from.account.id, entry),
  )
}
