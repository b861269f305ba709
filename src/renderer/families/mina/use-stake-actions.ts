import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking, or changes who stakes. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const open = useOpen()
  const action = useStakeAction({
    account,
    onStake() {
      if (account.type === 'Account') open('MODAL_MINA_STAKE', { account, source })()
    },
  })
  return account.type === 'Account' ? [action] : []
}
