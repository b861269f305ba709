import { getStakingPositions } from '#coins/aptos/account.ts'
import { canStake } from '#coins/aptos/staking/staking-limits.ts'
import { useEnv } from '#core/env/use-env.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. Who has staked already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const dispatch = useAppDispatch()
  const isEnabled = useEnv('APTOS_ENABLE_STAKING')
  const hasStaked = getStakingPositions(account).length > 0
  const action = useStakeAction({
    account,
    hasFunds: account.type === 'Account' && (hasStaked || canStake(account)),
    onStake() {
      if (account.type !== 'Account') return
      dispatch(
        hasStaked
          ? openModal('MODAL_APTOS_STAKE', { account, source })
          : openModal('MODAL_APTOS_REWARDS_INFO', { account }),
      )
    },
  })
  return isEnabled && account.type === 'Account' ? [action] : []
}
