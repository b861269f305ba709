import { canStakeNear, getNearAccountPositions } from '#coins/near/account.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. Who has staked already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const hasStaked = getNearAccountPositions(account).length > 0
  const action = useStakeAction({
    account,
    hasFunds: canStakeNear(account),
    onStake() {
      if (account.type !== 'Account') return
      if (hasStaked) open('MODAL_NEAR_STAKE', { account, source })()
      else open('MODAL_NEAR_REWARDS_INFO', { account })()
    },
  })
  return account.type === 'Account' ? [action] : []
}
