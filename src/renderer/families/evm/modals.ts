import type { EvmTransactionRaw } from '#coins/evm/transaction/transaction-module.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { EditTransactionParams } from '#renderer/screens/edit-transaction/edit-flow.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type EvmEditParams = EditTransactionParams & { transactionRaw: EvmTransactionRaw }

type Opened = { account: Account; source?: string | undefined }
type ForDelegation = Opened & { validatorAddress?: string | undefined }
export type WithdrawParams = Opened & {
  validatorAddress: string
  validatorId?: string | undefined
  amount: BigNumber
  /** The slot in which the amount waits. */
  withdrawId?: string | number | undefined
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_EVM_EDIT_TRANSACTION: EvmEditParams
    MODAL_EVM_STAKE: Opened
    MODAL_EVM_REWARDS_INFO: Opened
    MODAL_EVM_DELEGATE: Opened
    MODAL_EVM_UNDELEGATE: ForDelegation
    MODAL_EVM_REDELEGATE: ForDelegation
    MODAL_EVM_CLAIM_REWARDS: ForDelegation
    MODAL_EVM_WITHDRAW: WithdrawParams
  }
}

export const modals = {
  MODAL_EVM_EDIT_TRANSACTION: () => import('./edit/evm-edit-transaction-modal.tsx'),
  MODAL_EVM_STAKE: () => import('./providers/evm-stake-modal.tsx'),
  MODAL_EVM_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_EVM_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_EVM_UNDELEGATE: () => import('./staking/undelegate-modal.tsx'),
  MODAL_EVM_REDELEGATE: () => import('./staking/redelegate-modal.tsx'),
  MODAL_EVM_CLAIM_REWARDS: () => import('./staking/claim-rewards-modal.tsx'),
  MODAL_EVM_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
