import { useEffect } from 'react'
import { getAleoResources } from '#coins/aleo/account.ts'
import { setPrivateAleoInUse } from '#coins/aleo/private-balance-use.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Runs as long as there is an Aleo account. */
export function AleoAppEffects() {
  const isUsed = useAppSelector(state => accountsSelector(state).some(getAleoResources))
  useEffect(() => setPrivateAleoInUse(isUsed), [isUsed])
  return null
}
