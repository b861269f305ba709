import { SignRequestModal } from '#renderer/shell/modals/entries/signing/sign-request-modal.tsx'
import type { SignTransactionRequest } from '../modals.ts'
import { SignTransactionBody } from './sign-transaction-body.tsx'

export default function SignTransactionModal(params: SignTransactionRequest) {
  return (
    <SignRequestModal name="MODAL_SIGN_TRANSACTION" params={params} Body={SignTransactionBody} />
  )
}
