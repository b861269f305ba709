import type { NeuronCallResult } from '#coins/internet_computer/transaction/send-neuron-call.ts'
import type { IcpMode } from '#coins/internet_computer/transaction.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type Done = { account: Account; operation: Operation; neuronId?: string | undefined }

/** Takes over what an operation has done to the neurons, and leads back to them. */
export function useNeuronsUpdate() {
  const dispatch = useAppDispatch()
  return async ({ account, operation, neuronId }: Done): Promise<void> => {
    const { neurons, createdNeuronId, methodName } =
      operation.extra as Partial<NeuronCallResult> & {
        methodName?: IcpMode
      }
    if (neurons) {
      // Every account page has this hook, whatever its network.
      const { withNeurons } = await import('#coins/internet_computer/staking/label-operations.ts')
      dispatch(updateAccountWithUpdater(account.id, latest => withNeurons(latest, neurons)))
    }
    const done = methodName ?? (neuronId ? 'increase_stake' : 'create_neuron')
    const shown = neuronId ?? createdNeuronId
    dispatch(openModal('MODAL_ICP_LIST_NEURONS', { account, neuronId: shown, done }))
  }
}
