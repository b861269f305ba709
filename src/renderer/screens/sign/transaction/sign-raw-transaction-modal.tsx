import type { SignRawTransactionRequest } from '../modals.ts'
import { SignRequestModal } from '../sign-request-modal.tsx'
import { SignRawTransactionBody } from './sign-raw-transaction-body.tsx'

export default function SignRawTransactionModal(params: SignRawTransactionRequest) {
  return (
    <SignRequestModal
      name="MODAL_SIGN_RAW_TRANSACTION"
      params={params}
      Body={SignRawTransactionBody}
    />
  )
}
