import { useNavigate } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useStakeProviders } from './providers/use-stake-providers.ts'

type Holder = { account: AccountLike; parentAccount?: Account | null; source?: string }

/** What the embedded app that stakes them calls these assets. */
const yieldIds: Partial<Record<string, string>> = {
  bsc: 'bsc-bnb-native-staking',
  'ethereum/erc20/polygon_ecosystem_token': 'ethereum-matic-native-staking',
  avalanche_c_chain: 'avalanche-avax-liquid-staking',
}

/** The button that starts staking, where there is somebody who stakes. */
export function useStakeActions(holder: Holder): AccountHeaderAction[] {
  const { account, parentAccount } = holder
  const stakeEther = useEtherStaking(holder)
  const openApp = useYieldApp(holder)
  const stakeNatively = useNativeStaking(holder)
  const onStake = stakeEther ?? openApp ?? stakeNatively
  const action = useStakeAction({
    account,
    parentAccount,
    // The app also tells those who hold nothing yet.
    hasFunds: account.spendableBalance.gt(0) || onStake === openApp,
    onStake: onStake ?? (() => {}),
  })
  return onStake ? [action] : []
}

type Way = (() => void) | undefined

function useEtherStaking({ account, parentAccount, source }: Holder): Way {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const walletState = useAppSelector(walletStateSelector)
  const { getCanStakeUsingPlatformApp, getRouteToPlatformApp } = useStakePrograms()
  const providers = useStakeProviders()
  if (account.type !== 'Account' || account.currency.id !== 'ethereum') return undefined
  const route = getRouteToPlatformApp(account, walletState, parentAccount)
  if (route) return () => void navigate(route.pathname, { state: route.state })
  // An empty account has no route yet.
  const isEmptyOnly = getCanStakeUsingPlatformApp('ethereum') && account.spendableBalance.isZero()
  if (providers.length === 0 && !isEmptyOnly) return undefined
  return () => void dispatch(openModal('MODAL_EVM_STAKE', { account, source }))
}

function useYieldApp({ account, parentAccount }: Holder): Way {
  const yieldId = yieldIds[account.type === 'Account' ? account.currency.id : account.token.id]
  const returnTo = getAccountUrl(account.id, parentAccount?.id)
  const openApp = useWayTo('/platform/stakekit', { yieldId, accountId: account.id, returnTo })
  return yieldId ? openApp : undefined
}

function useNativeStaking({ account, source }: Holder): Way {
  const dispatch = useAppDispatch()
  const { enabled, params } = useFeature('evmNativeStaking')
  if (account.type !== 'Account' || !account.stakingResources || !enabled) return undefined
  if (!params?.supportedCurrencyIds?.includes(account.currency.id)) return undefined
  const hasStaked = account.stakingResources.delegations.length > 0
  const name = hasStaked ? 'MODAL_EVM_DELEGATE' : 'MODAL_EVM_REWARDS_INFO'
  return () => void dispatch(openModal(name, { account, source }))
}
