import type { CardanoAccount } from '#coins/cardano/account.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. Who has a pool already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const action = useStakeAction({
    account,
    onStake() {
      if (account.type !== 'Account') return
      const { cardanoResources }: CardanoAccount = account
      const hasPool = !!cardanoResources?.delegation?.poolId
      const start = open(hasPool ? 'MODAL_CARDANO_DELEGATE' : 'MODAL_CARDANO_REWARDS_INFO', {
        account,
        source,
      })
      start()
    },
  })
  return account.type === 'Account' ? [action] : []
}
