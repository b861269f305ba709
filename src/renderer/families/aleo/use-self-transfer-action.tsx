import { getAleoResources } from '#coins/aleo/account.ts'
import { canSendAleo } from '#coins/aleo/config.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Exchange } from '#design/norva/icons/icon-set.tsx'
import { useNewSendFlowFeature } from '#renderer/screens/send/flow/use-new-send-flow-feature.ts'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Holder = { account: AccountLike; parentAccount?: Account | null }

/** Moves coins between the two balances. The newer send dialog offers it by itself. */
export function useSelfTransferAction({ account, parentAccount }: Holder): AccountHeaderAction[] {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { isEnabledForFamily } = useNewSendFlowFeature()
  const mainAccount = getMainAccount(account, parentAccount)
  const hasPrivateBalance = !!getAleoResources(mainAccount) && canSendAleo(mainAccount.currency.id)
  if (!hasPrivateBalance || isEnabledForFamily('aleo')) return []

  async function start() {
    const bridge = await getAccountBridge<AleoTransaction>(mainAccount)
    const transaction = bridge.updateTransaction(bridge.createTransaction(mainAccount), {
      recipient: mainAccount.freshAddress,
      mode: 'convert_public_to_private',
      subAccountId: account === mainAccount ? null : account.id,
    })
    const title = t('aleo.selfTransfer.modal.title')
    dispatch(openModal('MODAL_SEND', { account, parentAccount, transaction, title }))
  }

  const isEmpty = account.balance.isZero()
  return [
    {
      key: 'Self transfer',
      label: t('aleo.selfTransfer.headerAction'),
      icon: MoveIcon,
      disabled: isEmpty,
      tooltip: isEmpty && t('aleo.selfTransfer.headerActionTooltip'),
      event: 'button_clicked2',
      eventProperties: { button: 'aleo-self-transfer' },
      accountActionsTestId: 'self-transfer-button',
      onClick: () => void start(),
    },
  ]
}

const MoveIcon = () => <Exchange size={16} />
