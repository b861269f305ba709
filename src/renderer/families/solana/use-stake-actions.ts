import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. Who has staked already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const dispatch = useAppDispatch()
  const action = useStakeAction({
    account,
    onStake() {
      if (account.type !== 'Account') return
      const { delegations = [], unbondings = [] } = account.stakingResources ?? {}
      const hasStaked = delegations.length + unbondings.length > 0
      const name = hasStaked ? 'MODAL_SOLANA_DELEGATE' : 'MODAL_SOLANA_REWARDS_INFO'
      dispatch(openModal(name, { account, source }))
    },
  })
  return account.type === 'Account' ? [action] : []
}
