import { useEffect } from 'react'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import { setZcashShieldedEnabled } from '#coins/zcash/shielded-support.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { trackFirstSyncs } from './private-balance/first-sync.ts'
import { PaymentFollower } from './private-balance/payment-follower.tsx'

/** Runs as long as there is a Zcash account. */
export function ZcashAppEffects() {
  const accounts = useAppSelector(accountsSelector)
  const isEnabled = useFeature('zcashShielded')?.enabled ?? false
  // Whoever has no private balance is not asked from which one to send.
  const hasPrivate = accounts.some(({ privateInfo }: ZcashAccount) => privateInfo?.ufvk)
  useEffect(() => setZcashShieldedEnabled(isEnabled && hasPrivate), [isEnabled, hasPrivate])
  useEffect(() => trackFirstSyncs(accounts), [accounts])
  return accounts
    .filter(({ privateInfo }: ZcashAccount) => privateInfo?.ufvk)
    .map(account => <PaymentFollower key={account.id} account={account} />)
}
