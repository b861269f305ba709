import { getNeurons } from '#coins/internet_computer/account.ts'
import { MIN_STAKE, TRANSFER_FEE } from '#coins/internet_computer/staking/neurons.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Settings } from '#design/norva/icons/icon-set.tsx'
import { useStakeAction } from '#renderer/screens/staking/positions/use-stake-action.tsx'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useOpenStake } from './neurons/use-open-stake.ts'

/** The buttons that stake, and that lead to what is staked. */
export function useStakeActions({ account }: { account: AccountLike }): AccountHeaderAction[] {
  const { t } = useTranslation()
  const open = useOpen()
  const openStake = useOpenStake()
  const stake = useStakeAction({
    account,
    hasFunds: account.spendableBalance.gte(String(MIN_STAKE + TRANSFER_FEE)),
    onStake: () => account.type === 'Account' && void openStake(account),
  })
  if (account.type !== 'Account') return []
  const manage: AccountHeaderAction = {
    key: 'Neurons',
    label: t('internetComputer.neurons'),
    icon: Settings,
    accountActionsTestId: 'icp-neurons-button',
    onClick: open('MODAL_ICP_LIST_NEURONS', { account }),
  }
  // Neurons that another wallet has made are found there.
  return account.operationsCount > 0 || getNeurons(account).fullNeurons.length > 0
    ? [stake, manage]
    : [stake]
}
