import { z } from 'zod'
import type { AccountSources } from '#core/sync/read-account.ts'
import { editsSchema } from '../edits.ts'
import { createAccountsModule } from './accounts-module.ts'
import {
  combineWalletSyncModules,
  type DistantStateOf,
  type LocalStateOf,
} from './combine-modules.ts'
import { contactsModule } from './contacts-module.ts'
import { createEditsModule } from './data-module.ts'
import { recentAddressesModule } from './recent-addresses-module.ts'

/** The names that the user chose, by account id; the empty one is the default. */
const accountNamesModule = createEditsModule(editsSchema(z.string()))

type WalletModules = ReturnType<typeof listModules>
/** What this installation knows of the shared data. */
export type WalletSyncLocalState = LocalStateOf<WalletModules>
export type WalletSyncDistantState = DistantStateOf<WalletModules>

export function createWalletSyncModules(
  sources: AccountSources,
  onModuleError: (moduleKey: string, error: Error) => void,
) {
  return combineWalletSyncModules(listModules(sources), { onModuleError })
}
export type WalletSyncModules = ReturnType<typeof createWalletSyncModules>

function listModules(sources: AccountSources) {
  return {
    accounts: createAccountsModule(sources),
    accountNames: accountNamesModule,
    contacts: contactsModule,
    recentAddresses: recentAddressesModule,
  }
}
