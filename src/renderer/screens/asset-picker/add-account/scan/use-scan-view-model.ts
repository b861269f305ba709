import { useEffect, useEffectEvent, useState } from 'react'
import { buildAddAccountsAction } from '#core/accounts/add-accounts.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getNewAccountModes } from '#core/derivation/derivation-modes.ts'
import type { Account } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { AddAccountWarningReason } from '../flow/add-account-steps.ts'
import { ADD_ACCOUNT_EVENTS, ADD_ACCOUNT_FLOW_NAME } from '../tracking/add-account-events.ts'
import { trackAddAccountEvent } from '../tracking/add-account-telemetry.tsx'
import { updateSelectionAfterDiscovery } from './discovered-selection.ts'
import { findWarningReason, sortFoundAccounts } from './found-accounts.ts'
import { useAccountScan } from './use-account-scan.ts'

export type ScanInput = {
  currency: CryptoCurrency
  deviceId: string
  onAdded(accounts: Account[]): void
  /** The accounts are those that the user can use instead. */
  onNothingToAdd(reason: AddAccountWarningReason, accounts: Account[]): void
  /** Takes one that the wallet has already, where someone waits for an account. */
  onExistingSelected?: ((account: Account) => void) | undefined
  /** After a failure the device may be locked, or have another app open. */
  onRetry(): void
}
export type ScanViewModel = ReturnType<typeof useScanViewModel>

export function useScanViewModel(input: ScanInput) {
  const { currency, deviceId, onAdded, onNothingToAdd, onRetry } = input
  const { getState, dispatch } = useAppStore()
  // As they were before: what is added keeps its place while the screen leaves.
  const [existingAccounts] = useState(() => accountsSelector(getState()))
  const newAccountSchemes = getNewAccountModes(currency)
  const createAccounts = getFamilyUiModule(getCurrencyFamily(currency))?.createAccounts
  const selection = useSelection(existingAccounts, newAccountSchemes[0])
  const [showAllCreatedAccounts, showAll] = useState(false)

  const scan = useAccountScan({ currency, deviceId, onDiscovered: selection.selectNewest })
  const { accounts: scannedAccounts, isScanning: scanning, error, stop } = scan
  const all = sortFoundAccounts({ existingAccounts, scannedAccounts, scanning })
  const found = showAllCreatedAccounts
    ? all
    : sortFoundAccounts({
        existingAccounts,
        scannedAccounts,
        scanning,
        preferredNewAccountSchemes: newAccountSchemes.slice(0, 1),
      })
  const selectable = new Set([...found.importable, ...found.creatable].map(({ id }) => id))
  const selectedIds = selection.ids.filter(id => selectable.has(id))

  useWarning(scanning || error ? undefined : findWarningReason(all), reason =>
    onNothingToAdd(reason, all.alreadyEmptyAccount ? [all.alreadyEmptyAccount] : all.imported),
  )

  return {
    ...found,
    currency,
    newAccountSchemes,
    scanning,
    error,
    stop,
    retry: onRetry,
    selectExisting: input.onExistingSelected,
    selectedIds,
    toggleAccount: selection.toggle,
    selectAll: () => selection.add(found.importable),
    deselectAll: () => selection.remove(found.importable),
    showAllCreatedAccounts,
    toggleShowAllCreatedAccounts: () => showAll(!showAllCreatedAccounts),
    addSelected() {
      const accounts = scannedAccounts.filter(({ id }) => selectedIds.includes(id))
      const creation = createAccounts?.({ currency, accounts, onCreated: add })
      if (creation) dispatch(creation)
      else add(accounts)
    },
  }

  function add(accounts: Account[]) {
    const existingAccounts = accountsSelector(getState())
    const selectedIds = accounts.map(({ id }) => id)
    dispatch(
      buildAddAccountsAction({
        ...{ existingAccounts, selectedIds },
        scannedAccounts: accounts,
        names: walletStateSelector(getState()).accountNames,
      }),
    )
    trackAddAccountEvent(ADD_ACCOUNT_EVENTS.ACCOUNT_ADDED, {
      currency: currency.name,
      amount: accounts.length,
      flow: ADD_ACCOUNT_FLOW_NAME,
    })
    onAdded(accounts)
  }
}

function useSelection(existingAccounts: Account[], usualScheme: string | undefined) {
  const [ids, setIds] = useState<string[]>([])
  const add = (accounts: Account[]) =>
    setIds(ids => [...new Set([...ids, ...accounts.map(({ id }) => id)])])
  const remove = (accounts: Account[]) =>
    setIds(ids => ids.filter(id => !accounts.some(account => account.id === id)))
  // Of new accounts, only those of the usual kind are offered without being asked for.
  const isOffered = ({ used, derivationMode }: Account) => used || derivationMode === usualScheme

  return {
    ids,
    add,
    remove,
    toggle: (account: Account) => (ids.includes(account.id) ? remove : add)([account]),
    selectNewest(found: Account[]) {
      const newest = found.at(-1)
      if (!newest || !isOffered(newest)) return
      // Nothing to select: the user's own choice must not be undone.
      if (existingAccounts.some(({ id }) => id === newest.id)) return
      const offered = found.filter(isOffered)
      setIds(ids =>
        updateSelectionAfterDiscovery(offered, existingAccounts, ids, account => !account.used),
      )
    },
  }
}

function useWarning(
  reason: AddAccountWarningReason | undefined,
  report: (reason: AddAccountWarningReason) => void,
) {
  const reportLatest = useEffectEvent(report)
  useEffect(() => {
    if (reason) reportLatest(reason)
  }, [reason])
}
