import type { Account } from '#core/model/account.ts'
import { AccountDetailHeroActions } from '#renderer/screens/account-actions/account-detail-hero-actions.tsx'
import { AccountAssetPickerDialog } from './account-asset-picker-dialog.tsx'
import { AccountBalance } from './account-balance.tsx'
import { AccountDetailEmptyState } from './account-detail-empty-state.tsx'
import { useAccountHero } from './use-account-hero.ts'

/** How much there is, how that has changed, and what can be done with it. */
export function AccountDetailHero({ account }: { account: Account }) {
  const { isEmpty, actions, fundingActions, runAction, picker } = useAccountHero(account)
  const buttons = <AccountDetailHeroActions actions={actions} onActionPress={runAction} />
  return (
    <section>
      {isEmpty ? (
        <AccountDetailEmptyState fundingActions={fundingActions}>{buttons}</AccountDetailEmptyState>
      ) : (
        <AccountBalance account={account}>{buttons}</AccountBalance>
      )}
      <AccountAssetPickerDialog {...picker} />
    </section>
  )
}
