import { useState } from 'react'
import { fromTransactionRaw } from '#coins/bitcoin/transaction-raw.ts'
import { EditTransactionModal } from '#renderer/screens/edit-transaction/edit-transaction-modal.tsx'
import type { BitcoinEditParams } from '../modals.ts'
import { BitcoinEditFeesStep } from './bitcoin-edit-fees-step.tsx'

export default function BitcoinEditTransactionModal(params: BitcoinEditParams) {
  const [transactionToUpdate] = useState(() => fromTransactionRaw(params.transactionRaw))
  return (
    <EditTransactionModal
      {...params}
      modalName="MODAL_BITCOIN_EDIT_TRANSACTION"
      transactionToUpdate={transactionToUpdate}
      FeesStep={BitcoinEditFeesStep}
    />
  )
}
