import { useNavigate } from 'react-router'
import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import { track } from '#core/analytics/track.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const stakedCurrencyIds = ['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest']

type Holder = { account: AccountLike; parentAccount?: Account | null }

/** Leads to the embedded app that stakes bitcoin. Without one there is nothing to lead to. */
export function useStakeActions({ account, parentAccount }: Holder): AccountHeaderAction[] | null {
  const label = useEarnMenuLabel()
  const navigate = useNavigate()
  const walletState = useAppSelector(walletStateSelector)
  const { getRouteToPlatformApp } = useStakePrograms()
  if (account.type !== 'Account' || parentAccount || !hasBitcoinResources(account)) return null
  if (!stakedCurrencyIds.includes(account.currency.id)) return null

  const route = getRouteToPlatformApp(account, walletState)
  if (!route) return []

  function stake({ pathname, state }: NonNullable<typeof route>) {
    void track('button_clicked2', {
      button: 'delegate',
      delegation: 'stake',
      page: 'Page Account',
      provider: state.appId,
      currency: account.type === 'Account' ? account.currency.ticker : undefined,
    })
    void navigate(pathname, { state })
  }

  return [
    {
      key: 'Stake',
      icon: StakeIcon,
      label,
      event: 'button_clicked2',
      eventProperties: { button: 'stake' },
      onClick: () => stake(route),
    },
  ]
}

const StakeIcon = () => <Coins size={16} />

const hasBitcoinResources = (account: Partial<BitcoinAccount>) => !!account.bitcoinResources
