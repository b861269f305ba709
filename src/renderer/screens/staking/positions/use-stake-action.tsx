import type { Account, AccountLike } from '#core/model/account.ts'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type StakeActionOptions = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  /** Whether there is enough to stake; else whether anything can be spent. */
  hasFunds?: boolean | undefined
  tooltip?: string | undefined
  /** Opens the family's dialog. */
  onStake(): void
}

/** The button of the account's header that starts staking. An empty account is told how to fill it. */
export function useStakeAction(options: StakeActionOptions): AccountHeaderAction {
  const { account, parentAccount, tooltip, onStake } = options
  const { hasFunds = account.spendableBalance.gt(0) } = options
  const label = useEarnMenuLabel()
  const dispatch = useAppDispatch()
  return {
    key: 'Stake',
    label,
    icon: StakeIcon,
    tooltip,
    event: 'button_clicked2',
    eventProperties: { button: 'stake' },
    accountActionsTestId: 'stake-button',
    onClick() {
      if (hasFunds) onStake()
      else
        dispatch(
          openModal('MODAL_NO_FUNDS_STAKE', { account, parentAccount: parentAccount ?? undefined }),
        )
    },
  }
}

const StakeIcon = () => <Coins size={16} />
