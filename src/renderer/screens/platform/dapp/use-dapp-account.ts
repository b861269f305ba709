import { useCallback, useMemo } from 'react'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { findDappAccount } from '#wallet-api/dapp-provider/dapp-session.ts'
import { addChosenAccounts } from '#wallet-api/manifests/discover-state.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useDiscoverState } from '../manifests/discover-state.tsx'
import { describeAsker } from '../questions/open-for-app.ts'

/** The account that the user last chose for a dapp. */
export function useDappAccount(manifest: KovaAppManifest) {
  const { state, setState } = useDiscoverState()
  const accounts = useAppSelector(accountsSelector)
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const { id: appId, dapp } = manifest
  const accountId = Object.hasOwn(state.currentAccountHist, appId)
    ? state.currentAccountHist[appId]
    : undefined

  const remember = useCallback(
    (accountId: string) =>
      setState(state => ({
        ...addChosenAccounts(state, appId, [accountId]),
        currentAccountHist: { ...state.currentAccountHist, [appId]: accountId },
      })),
    [setState, appId],
  )
  const account = useMemo(
    () => findDappAccount(manifest, accounts, accountId),
    [manifest, accounts, accountId],
  )
  const choose = () =>
    openAssetAndAccount({
      currencies: dapp?.networks.map(({ currency }) => currency),
      areCurrenciesFiltered: true,
      asker: describeAsker(manifest),
      onSuccess: ({ id }) => remember(getAccountAlias(id)),
    })
  return { account, remember, choose }
}
