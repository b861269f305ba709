import { useState } from 'react'
import { evmTransactionModule } from '#coins/evm/transaction/transaction-module.ts'
import { EditTransactionModal } from '#renderer/screens/edit-transaction/edit-transaction-modal.tsx'
import type { EvmEditParams } from '../modals.ts'
import { EvmEditFeesStep } from './evm-edit-fees-step.tsx'

export default function EvmEditTransactionModal(params: EvmEditParams) {
  const [transactionToUpdate] = useState(() =>
    evmTransactionModule.fromTransactionRaw(params.transactionRaw),
  )
  return (
    <EditTransactionModal
      {...params}
      modalName="MODAL_EVM_EDIT_TRANSACTION"
      transactionToUpdate={transactionToUpdate}
      FeesStep={EvmEditFeesStep}
    />
  )
}
