import type { IcpMode, NeuronFields } from '#coins/internet_computer/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { closeModal, openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** Leaves the list for the dialog that does something with a neuron. */
export function useNeuronActions(account: Account) {
  const dispatch = useAppDispatch()
  return (mode: IcpMode, fields?: NeuronFields): void => {
    dispatch(closeModal('MODAL_ICP_LIST_NEURONS'))
    dispatch(openModal('MODAL_ICP_NEURON_ACTION', { account, mode, ...(fields && { fields }) }))
  }
}
