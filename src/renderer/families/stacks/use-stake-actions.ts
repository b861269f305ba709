import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. An account has one stake at most, which can only last longer. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const hasStake = account.type === 'Account' && !!account.stakingPositions?.length
  const action = useStakeAction({
    account,
    onStake() {
      if (account.type !== 'Account') return
      open(hasStake ? 'MODAL_STACKS_EXTEND' : 'MODAL_STACKS_STAKE', { account, source })()
    },
  })
  return account.type === 'Account' ? [action] : []
}
