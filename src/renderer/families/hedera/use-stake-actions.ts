import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking. All coins are staked at once, so it is needed only once. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const { t } = useTranslation()
  const open = useOpen()
  const hasStaked = account.type === 'Account' && !!account.stakingResources?.delegations.length
  const action = useStakeAction({
    account,
    tooltip: hasStaked
      ? t('hedera.account.header.actions.stake.alreadyDelegatedTooltip')
      : undefined,
    onStake() {
      if (account.type !== 'Account') return
      // Some screens offer it all the same.
      const name = hasStaked ? 'MODAL_HEDERA_REDELEGATION' : 'MODAL_HEDERA_DELEGATION'
      open(name, { account, source })()
    },
  })
  return account.type === 'Account' ? [{ ...action, disabled: hasStaked }] : []
}
