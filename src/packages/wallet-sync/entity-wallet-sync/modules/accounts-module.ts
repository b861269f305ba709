import { z } from 'zod'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { fromAccountRaw } from '#core/accounts/account-raw.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { isSwapUnsettled } from '#core/model/swap-history.ts'
import { type AccountSources, readAccount } from '#core/sync/read-account.ts'
import type { NonImportedAccountInfo } from '#core/wallet-state/synced-data.ts'
import { type Edits, editsSchema, joinEdits } from '../edits.ts'
import type { WalletSyncDataModule } from './data-module.ts'

const syncedAccountSchema = z.object({
  currencyId: z.string(),
  derivationMode: z.string(),
  index: z.number().int().nonnegative(),
  seedIdentifier: z.string(),
  freshAddress: z.string(),
  freshAddressPath: z.string(),
  xpub: z.string().optional(),
})
/** What another installation needs to find the account on its chain. */
export type SyncedAccount = z.infer<typeof syncedAccountSchema>

export function toSyncedAccount(account: Account): SyncedAccount {
  const { currency, derivationMode, index, seedIdentifier } = account
  const { freshAddress, freshAddressPath, xpub } = account
  return {
    currencyId: currency.id,
    derivationMode,
    index,
    seedIdentifier,
    freshAddress,
    freshAddressPath,
    ...(xpub && { xpub }),
  }
}

export type LocalAccounts = {
  edits: Edits<SyncedAccount>
  /** As they stand in the store. */
  accounts: readonly Account[]
  /** In the shared data, but this installation could not add them. */
  nonImported: readonly NonImportedAccountInfo[]
}

type AccountsUpdate = {
  edits: Edits<SyncedAccount>
  added: Account[]
  nonImported: NonImportedAccountInfo[]
}

/** Accounts whose chains are asked at the same time. */
const CONCURRENCY = 4

export function createAccountsModule(
  sources: AccountSources,
): WalletSyncDataModule<LocalAccounts, Edits<SyncedAccount>, AccountsUpdate> {
  return {
    schema: editsSchema(syncedAccountSchema),
    diffLocalToDistant({ edits }, distant) {
      const nextState = joinEdits(distant ?? {}, edits)
      return { hasChanges: nextState !== distant, nextState }
    },
    async resolveIncrementalUpdate(local, _latest, incoming) {
      const edits = joinEdits(local.edits, incoming ?? {})
      const missing = listMissing(edits, local.accounts)
      const results = await mapWithConcurrencyLimit(CONCURRENCY, missing, ([id, { value }]) =>
        importAccount(id, value, sources),
      )
      const added = results.filter(result => 'currency' in result) as Account[]
      const nonImported = results.filter(result => !('currency' in result))
      const isSame =
        edits === local.edits &&
        added.length === 0 &&
        String(nonImported.map(({ id }) => id)) === String(local.nonImported.map(({ id }) => id))
      return isSame
        ? { hasChanges: false }
        : { hasChanges: true, update: { edits, added, nonImported } }
    },
    applyUpdate(local, update) {
      const edits = joinEdits(local.edits, update.edits)
      const ids = new Set(local.accounts.map(({ id }) => id))
      const accounts = [...local.accounts, ...update.added.filter(({ id }) => !ids.has(id))]
      return {
        edits,
        accounts: withoutRemovedAccounts(accounts, edits),
        nonImported: withoutRemoved(update.nonImported, edits),
      }
    },
  }
}

/**
 * The list itself when all may stay. Those with something under way stay for now: nobody else knows the
 * number of their swap, by which its provider finds it.
 */
export const withoutRemovedAccounts = (accounts: readonly Account[], edits: Edits) =>
  withoutRemoved(accounts, edits, account =>
    flattenAccounts([account]).some(
      ({ pendingOperations, swapHistory }) =>
        pendingOperations.length > 0 || swapHistory.some(({ status }) => isSwapUnsettled(status)),
    ),
  )

function withoutRemoved<Item extends { id: string }>(
  items: readonly Item[],
  edits: Edits,
  isNeeded: (item: Item) => boolean = () => false,
) {
  const isGone = (item: Item) => !!edits[item.id]?.removed && !isNeeded(item)
  return items.some(isGone) ? items.filter(item => !isGone(item)) : items
}

function listMissing(edits: Edits<SyncedAccount>, accounts: readonly Account[]) {
  const ids = new Set(accounts.map(({ id }) => id))
  return Object.entries(edits).filter(([id, { removed }]) => !removed && !ids.has(id))
}

/** Reads the account from its chain. One that cannot be read stays in the shared data. */
async function importAccount(
  id: string,
  synced: SyncedAccount,
  sources: AccountSources,
): Promise<Account | NonImportedAccountInfo> {
  try {
    const blank = await fromAccountRaw({
      ...synced,
      id,
      balance: '0',
      operations: [],
      pendingOperations: [],
      blockHeight: 0,
      lastSyncDate: new Date(0).toISOString(),
    })
    return await readAccount(blank, sources)
  } catch (error) {
    const { name, message } = toError(error)
    return { id, currencyId: synced.currencyId, error: { name, message } }
  }
}
