import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

type Holder = { account: AccountLike; source?: string }

/** An embedded app stakes these. */
const yieldIds: Partial<Record<string, string>> = { crypto_org: 'cronos-cro-native-staking' }

/** The button that starts staking. Who has staked already needs no introduction. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const { t } = useTranslation()
  const open = useOpen()
  const currencyId = account.type === 'Account' ? account.currency.id : ''
  const yieldId = yieldIds[currencyId]
  const returnTo = getAccountUrl(account.id)
  const openApp = useWayTo('/platform/stakekit', { yieldId, accountId: account.id, returnTo })
  const hasFunds = account.spendableBalance.gt(0)
  const action = useStakeAction({
    account,
    hasFunds,
    tooltip: hasFunds ? undefined : t('cosmos.delegation.minSafeWarning'),
    onStake() {
      if (account.type !== 'Account') return
      if (yieldId && openApp) return openApp()
      const hasStaked = !!account.stakingResources?.delegations.length
      open(hasStaked ? 'MODAL_COSMOS_DELEGATE' : 'MODAL_COSMOS_REWARDS_INFO', { account, source })()
    },
  })
  return currencyId && isStakingOffered(currencyId) ? [action] : []
}

export const isStakingOffered = (currencyId: string): boolean =>
  !getCurrencyConfigForIdSafe(currencyId)?.disableDelegation
