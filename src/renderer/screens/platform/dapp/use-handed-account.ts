import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { findHandedAccounts } from '../catalogue/find-handed-accounts.ts'
import { useDappAccount } from './use-dapp-account.ts'

type Opening = {
  manifest: KovaAppManifest
  inputs?: AppInputs | undefined
  openedWith?: object | undefined
}

/**
 * Whoever opens a dapp from the page of an account means this one, whichever was chosen there last.
 * Gives false until the dapp has it.
 */
export function useHandedAccount({ manifest, inputs, openedWith }: Opening): boolean {
  const [isHanded, setHanded] = useState(false)
  const { remember } = useDappAccount(manifest)
  const { getState } = useAppStore()
  const { state: routeState } = useLocation()
  const hand = useEffectEvent(() => {
    const accounts = accountsSelector(getState())
    const account = findHandedAccounts(accounts, inputs, openedWith ?? routeState).find(
      ({ currency }) => manifest.dapp?.networks.some(network => network.currency === currency.id),
    )
    if (account) remember(getAccountAlias(account.id))
    setHanded(true)
  })
  useLayoutEffect(() => hand(), [])
  return isHanded
}
