import { ONE_EGLD } from '#coins/multiversx/staking/limits.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. Who has staked already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const action = useStakeAction({
    account,
    hasFunds: account.spendableBalance.gte(String(ONE_EGLD)),
    onStake() {
      if (account.type !== 'Account') return
      const hasStaked = !!account.stakingResources?.delegations.length
      const name = hasStaked ? 'MODAL_MULTIVERSX_DELEGATE' : 'MODAL_MULTIVERSX_REWARDS_INFO'
      open(name, { account, source })()
    },
  })
  return account.type === 'Account' ? [action] : []
}
