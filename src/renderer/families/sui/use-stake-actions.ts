import { suiHasMinimumStakeBalance } from '#coins/sui/amounts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const dispatch = useAppDispatch()
  const action = useStakeAction({
    account,
    hasFunds: suiHasMinimumStakeBalance(account),
    onStake() {
      if (account.type === 'Account') dispatch(openModal('MODAL_SUI_DELEGATE', { account, source }))
    },
  })
  return account.type === 'Account' ? [action] : []
}
