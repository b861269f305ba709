import type { CeloAccount } from '#coins/celo/account.ts'
import { hasPendingRegistration } from '#coins/celo/staking/staking.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Holder = { account: AccountLike; source?: string }

/** The button that starts staking, or leads to what has been started. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const celo: CeloAccount | undefined = account.type === 'Account' ? account : undefined
  const isWaiting = hasPendingRegistration(celo)
  const isKnown = isWaiting || !!celo?.celoResources?.registrationStatus
  const action = useStakeAction({
    account,
    hasFunds: account.balance.gt(0),
    ...(isWaiting && { tooltip: t('celo.manage.titleWhenPendingRegistration') }),
    onStake() {
      if (!celo) return
      const name = isKnown ? 'MODAL_CELO_MANAGE' : 'MODAL_CELO_REWARDS_INFO'
      dispatch(openModal(name, { account: celo, source }))
    },
  })
  return celo ? [{ ...action, disabled: isWaiting }] : []
}
