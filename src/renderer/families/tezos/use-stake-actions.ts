import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts earning: by delegating, by staking, or by what the user chooses. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const isStakingEnabled = useFeature('zvkTezosStaking').enabled
  const action = useStakeAction({
    account,
    onStake() {
      if (account.type !== 'Account') return
      const data = { account, source }
      const { isDelegated } = getTezosStakingInfo(account)
      if (!isStakingEnabled) {
        const change = { eventType: 'redelegate', stepId: 'summary' } as const
        open('MODAL_DELEGATE', { ...data, ...(isDelegated && change) })()
      } else if (isDelegated) open('MODAL_TEZOS_STAKE', { ...data, skipDelegation: true })()
      else open('MODAL_TEZOS_EARNING_CHOICE', data)()
    },
  })
  return account.type === 'Account' ? [action] : []
}
