import type { ZcashAccount } from '#coins/zcash/account.ts'
import { isZcashCurrencyId } from '#coins/zcash/network.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { AccountLike } from '#core/model/account.ts'

/** The account, when it can have a private balance. */
export function usePrivateAccount(account: AccountLike): ZcashAccount | undefined {
  const isEnabled = useFeature('zcashShielded')?.enabled
  const isZcash = account.type === 'Account' && isZcashCurrencyId(account.currency.id)
  return isEnabled && isZcash ? account : undefined
}
