import type { IcpTransaction } from '#coins/internet_computer/transaction.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useNeuronsUpdate } from './use-neurons-update.ts'

/** Stakes through the send dialog: in a new neuron, or in the one that is named. */
export function useOpenStake() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const update = useNeuronsUpdate()
  return async (account: Account, neuronId?: string): Promise<void> => {
    const bridge = await getAccountBridge<IcpTransaction>(account)
    const transaction = bridge.updateTransaction(
      bridge.createTransaction(account),
      neuronId ? { mode: 'increase_stake', neuronId } : { mode: 'create_neuron' },
    )
    dispatch(
      openModal('MODAL_SEND', {
        title: t(neuronId ? 'internetComputer.stakeMore' : 'internetComputer.stake.title'),
        account,
        transaction,
        stepId: 'amount',
        disableBacks: ['amount'],
        onConfirmationHandler: operation => void update({ account, operation, neuronId }),
      }),
    )
  }
}
