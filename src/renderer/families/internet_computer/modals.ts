import type { IcpMode, NeuronFields } from '#coins/internet_computer/transaction.ts'
import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type NeuronListParams = {
  account: Account
  /** The one that the dialog begins with. */
  neuronId?: string | undefined
  /** What has just been done. */
  done?: IcpMode | undefined
}
export type NeuronActionParams = { account: Account; mode: IcpMode; fields?: NeuronFields }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_ICP_LIST_NEURONS: NeuronListParams
    MODAL_ICP_NEURON_ACTION: NeuronActionParams
  }
}

export const modals = {
  MODAL_ICP_LIST_NEURONS: () => import('./neurons/neurons-modal.tsx'),
  MODAL_ICP_NEURON_ACTION: () => import('./neurons/actions/action-modal.tsx'),
} satisfies ModalEntries
