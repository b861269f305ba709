import { createSelector } from '@reduxjs/toolkit'
import { shallowEqual } from 'react-redux'
import { importRates, selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import { toPersistedIdentities } from '#core/identities/identities.ts'
import { importStablecoins, stablecoinsSelector } from '#core/market/stablecoins.ts'
import {
  importPostOnboardingState,
  type PostOnboardingState,
  postOnboardingSelector,
} from '#core/post-onboarding/post-onboarding.ts'
import {
  exportAccountUserData,
  exportWalletState,
  importWalletState,
  type StoredWalletState,
  walletStateSelector,
} from '#core/wallet-state/wallet-state.ts'
import { contactsSelector } from '#packages/contacts/entity-contact/contacts.slice.ts'
import { syncedEditsSelector } from '#packages/wallet-sync/entity-wallet-sync/store/synced-edits.slice.ts'
import { memberCredentialsSchema } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import {
  restoreTrustchainStore,
  type TrustchainStore,
  trustchainStoreSelector,
} from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { importSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'
import type { AccountWithUserData } from './accounts/stored-account.ts'

export const storedSettings: StoredPart = {
  keyPath: 'settings',
  select: ({ settings }) => settings,
  restore: importSettings,
}

/**
 * What installations share, as one value: a version without its contacts would push an empty address
 * book to all others. Stars are stored with the accounts, and names once more.
 */
export const storedWallet: StoredPart<StoredWalletState> = {
  keyPath: 'wallet',
  select: createSelector(
    [walletStateSelector, syncedEditsSelector, contactsSelector],
    (walletState, edits, contacts) => ({ ...exportWalletState(walletState), edits, contacts }),
    { memoizeOptions: { resultEqualityCheck: shallowEqual } },
  ),
  restore: stored => (stored.walletSyncState ? importWalletState(stored) : undefined),
}

/** This installation's keys for the sync with others. */
export const storedTrustchain: StoredPart<TrustchainStore> = {
  keyPath: 'trustchain',
  select: trustchainStoreSelector,
  restore: stored =>
    memberCredentialsSchema.safeParse(stored.memberCredentials).success
      ? restoreTrustchainStore(stored)
      : undefined,
  async begin() {
    const newMember = await import('#packages/wallet-sync/key-ring-sdk/store/new-member.ts')
    return newMember.importTrustchainStoreState(undefined)
  },
}

export const storedPostOnboarding: StoredPart<PostOnboardingState> = {
  keyPath: 'postOnboarding',
  select: postOnboardingSelector,
  restore: importPostOnboardingState,
}

export const storedRates: StoredPart<CountervaluesState> = {
  keyPath: 'countervalues',
  select: selectCountervaluesState,
  restore: importRates,
}

export const storedStablecoins: StoredPart<ReturnType<typeof stablecoinsSelector>> = {
  keyPath: 'stablecoins',
  select: stablecoinsSelector,
  restore: stored => (Array.isArray(stored.list) ? importStablecoins(stored) : undefined),
}

/** `fetchAccounts` restores them. */
export const storedAccounts = {
  keyPath: 'accounts',
  select: createSelector([accountsSelector, walletStateSelector], (accounts, walletState) =>
    accounts.map(
      (account): AccountWithUserData => [account, exportAccountUserData(walletState, { account })],
    ),
  ),
}

/** The start restores them, and keeps them first: new ones must be written too. */
export const storedIdentities = {
  keyPath: 'identities',
  select: createSelector([({ identities }: RendererState) => identities], toPersistedIdentities),
}
