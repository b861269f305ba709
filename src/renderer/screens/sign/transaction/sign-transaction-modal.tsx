import type { SignTransactionRequest } from '../modals.ts'
import { SignRequestModal } from '../sign-request-modal.tsx'
import { SignTransactionBody } from './sign-transaction-body.tsx'

export default function SignTransactionModal(params: SignTransactionRequest) {
  return (
    <SignRequestModal name="MODAL_SIGN_TRANSACTION" params={params} Body={SignTransactionBody} />
  )
}
