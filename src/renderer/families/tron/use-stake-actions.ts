import { getTronResources } from '#coins/tron/account.ts'
import { track } from '#core/analytics/track.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

/** Staking, voting and all that follows happen in an embedded app. */
export const useStakingApp = (account: AccountLike): (() => void) | undefined =>
  useWayTo('/platform/stakekit', {
    yieldId: 'tron-trx-native-staking',
    accountId: account.id,
    returnTo: getAccountUrl(account.id),
  })

export function useStakeActions({ account }: { account: AccountLike }): AccountHeaderAction[] {
  const openApp = useStakingApp(account)
  // The app also tells those who hold nothing yet.
  const action = useStakeAction({
    account,
    hasFunds: true,
    onStake() {
      const flow = { flow: 'stake', delegation: 'stake', button: 'delegate' }
      const place = { page: 'Page Account', provider: 'Stakekit', currency: 'TRX' }
      void track('button_clicked2', { ...flow, ...place })
      openApp?.()
    },
  })
  return openApp && getTronResources(account) ? [action] : []
}
