import { getDefaultAccountName } from '#core/accounts/account-name.ts'
import { changeHolders } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { getEnv } from '#core/env/env.ts'
import { IncorrectPasswordError } from '#core/errors/wallet-errors.ts'
import type { Account } from '#core/model/account.ts'
import { initFromUserData } from '#core/wallet-state/account-names.ts'
import { initStarredFromIds } from '#core/wallet-state/starred-accounts.ts'
import { settleAfterStart } from '#packages/wallet-sync/entity-wallet-sync/store/local-state.ts'
import { syncedAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  accountsLoaded,
  updateAccountWithUpdater,
} from '#renderer/shell/store/accounts/accounts.slice.ts'
import { setWithheldAccounts } from '#renderer/shell/store/application.slice.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppThunk } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { getKey } from '../database.ts'
import { keepStored, restoreLockedParts } from '../keep-stored.ts'
import { storedAccounts } from '../stored-parts.ts'
import type { AccountWithUserData } from './stored-account.ts'
import { isAccountListDamaged, listWithheldAccounts } from './stored-accounts.ts'

/** Loads the stored accounts, and first what else was locked. Fails while they are encrypted. */
export function fetchAccounts(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    await dispatch(restoreLockedParts())
    const accounts = await getKey('app', 'accounts', [])
    if (!accounts) {
      throw new IncorrectPasswordError('app accounts seems to still be encrypted')
    }
    dispatch(initAccounts(accounts))
    if (getEnv('CHAINS_START_ANEW')) await dispatch(forgetChains())
    // Wallets from before the onboarding never completed it. Their accounts come from a device.
    if (accounts.length > 0) dispatch(updateSettings({ hasCompletedOnboarding: true }))
    keepStored(storedAccounts)
    settleAfterStart({ dispatch, getState })
    dispatch(setWithheldAccounts(listWithheldAccounts()))
    if (isAccountListDamaged()) {
      const damagedFiles = [{ path: 'app.json', keptAs: 'app.json' }]
      dispatch(openModal('MODAL_DAMAGED_DATA', { damagedFiles }))
    }
  }
}

/** Replaces all accounts, with what the user added to them. */
export function initAccounts(pairs: AccountWithUserData[]): AppThunk {
  return dispatch => {
    const accountsUserData = pairs
      .filter(([account, { name }]) => name && name !== getDefaultAccountName(account))
      .map(([, userData]) => userData)
    dispatch(accountsLoaded({ accounts: pairs.map(([account]) => account), accountsUserData }))
    dispatch(initFromUserData(accountsUserData))
    dispatch(initStarredFromIds(pairs.flatMap(([, { starredIds }]) => starredIds)))
  }
}

/** Empties what the accounts hold of their chains. The next sync reads it anew. */
export function cleanAccountsCache(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const bridges = await Promise.all(
      syncedAccountsSelector(getState()).map(
        async account => [account.id, await getAccountBridge(account)] as const,
      ),
    )
    // Each as it is by now: much may have changed while the bridges loaded.
    for (const [id, bridge] of bridges) {
      dispatch(updateAccountWithUpdater(id, account => bridge.clearAccount(account)))
    }
  }
}

/** Chains that have started anew will not confirm what still waits, either. */
function forgetChains(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    await dispatch(cleanAccountsCache())
    for (const { id } of syncedAccountsSelector(getState())) {
      const forget = (account: Account) =>
        changeHolders(account, holder => ({ ...holder, pendingOperations: [] }))
      dispatch(updateAccountWithUpdater(id, forget))
    }
  }
}
