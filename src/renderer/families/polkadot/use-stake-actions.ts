import { getResources } from '#coins/polkadot/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { findObstacle } from './find-obstacle.ts'

type Holder = { account: AccountLike; source?: string }

/** An embedded app stakes on the main network, whose coins may still be on the relay chain. */
const withApp = new Set(['polkadot', 'assethub_polkadot'])

/** The button that starts staking. */
export function useStakeActions({ account, source }: Holder): AccountHeaderAction[] {
  const { t } = useTranslation()
  const open = useOpen()
  const returnTo = getAccountUrl(account.id)
  const openApp = useWayTo('/platform/stakekit', {
    yieldId: 'polkadot-dot-validator-staking',
    accountId: account.id,
    returnTo,
  })
  const usesApp = account.type === 'Account' && withApp.has(account.currency.id)
  const hasStaked = !!getResources(account)?.lockedBalance.gt(0)
  const obstacle = account.type === 'Account' ? findObstacle(account) : undefined
  const action = useStakeAction({
    account,
    // The app also tells those who hold nothing yet.
    hasFunds: usesApp || hasStaked || account.spendableBalance.gt(0),
    tooltip: obstacle ? t(`polkadot.nomination.${obstacle}`) : undefined,
    onStake() {
      if (account.type !== 'Account') return
      if (usesApp) return openApp?.()
      // That dialog also tells what stands in the way.
      const isKnown = hasStaked || obstacle
      open(isKnown ? 'MODAL_POLKADOT_MANAGE' : 'MODAL_POLKADOT_REWARDS_INFO', { account, source })()
    },
  })
  if (!getResources(account) || (usesApp && !openApp)) return []
  return [{ ...action, disabled: !!obstacle }]
}
