import { lastValueFrom, reduce } from 'rxjs'
import { z } from 'zod'
import { fromAccountRaw } from '#core/accounts/account-raw.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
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

export type AccountsModuleInputs = {
  getAccountBridge: typeof getAccountBridge
  bridgeCache: {
    hydrateCurrency(currency: CryptoCurrency): Promise<unknown>
    prepareCurrency(currency: CryptoCurrency): Promise<unknown>
  }
  blacklistedTokenIds: string[]
}

/** Accounts whose chains are asked at the same time. */
const CONCURRENCY = 4

export function createAccountsModule(
  inputs: AccountsModuleInputs,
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
        importAccount(id, value, inputs),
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
        accounts: withoutRemoved(accounts, edits),
        nonImported: withoutRemoved(update.nonImported, edits),
      }
    },
  }
}

/** The list itself when all may stay. */
export function withoutRemoved<Item extends { id: string }>(items: readonly Item[], edits: Edits) {
  return items.some(({ id }) => edits[id]?.removed)
    ? items.filter(({ id }) => !edits[id]?.removed)
    : items
}

function listMissing(edits: Edits<SyncedAccount>, accounts: readonly Account[]) {
  const ids = new Set(accounts.map(({ id }) => id))
  return Object.entries(edits).filter(([id, { removed }]) => !removed && !ids.has(id))
}

/** Reads the account from its chain. One that cannot be read stays in the shared data. */
async function importAccount(
  id: string,
  synced: SyncedAccount,
  { getAccountBridge, bridgeCache, blacklistedTokenIds }: AccountsModuleInputs,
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
    await bridgeCache.hydrateCurrency(blank.currency)
    await bridgeCache.prepareCurrency(blank.currency)
    const bridge = await getAccountBridge(blank)
    const updates = bridge.sync(blank, { paginationConfig: {}, blacklistedTokenIds })
    return await lastValueFrom(updates.pipe(reduce((account, update) => update(account), blank)))
  } catch (error) {
    const { name, message } = toError(error)
    return { id, currencyId: synced.currencyId, error: { name, message } }
  }
}
