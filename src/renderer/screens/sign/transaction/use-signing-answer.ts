import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { AppRequest } from '#device/connect-app/app-request.ts'
import type { SendFlow } from '#renderer/screens/classic-send/dialog/send-steps.ts'
import type { TransactionActionResult } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { SignRawTransactionRequest, SignTransactionRequest } from '../modals.ts'
import type { SignRequestBodyProps } from '../sign-request-modal.tsx'

type Request = SignTransactionRequest | SignRawTransactionRequest
type Options = Pick<SignRequestBodyProps<Request>, 'params' | 'onChangeStepId' | 'setError'> & {
  modalName: ModalName
  /** What the dialog remembers of the last failure. */
  failures: Pick<SendFlow, 'onTransactionError' | 'onRetry'>
}

export type SigningAnswer = {
  onResult(result: TransactionActionResult): void
  onRetry(): void
}
export type SignFlow = SendFlow & SigningAnswer & { request: SignTransactionRequest }
export type SignRawFlow = Pick<SendFlow, 't' | 'error' | 'closeModal'> &
  SigningAnswer & { request: SignRawTransactionRequest }

/** Hands a signature to whoever asked for it. A failure stays here: the user may try again. */
export function useSigningAnswer(options: Options): SigningAnswer {
  const { params, modalName, failures, setError, onChangeStepId } = options
  const dispatch = useAppDispatch()
  return {
    onResult(result) {
      if ('signedOperation' in result) {
        params.onResult(result.signedOperation)
        dispatch(closeModal(modalName))
        return
      }
      failures.onTransactionError(result.transactionSignError)
      setError(result.transactionSignError)
      onChangeStepId('confirmation')
    },
    onRetry() {
      failures.onRetry()
      setError(undefined)
    },
  }
}

export function toAppRequests(appNames: readonly string[] = []): AppRequest[] {
  return appNames.map(appName => ({ appName }))
}

/** The account's own app has to be there too, and to be current. */
export function requireApps(
  currency: CryptoCurrency,
  dependencies: Request['dependencies'],
): Pick<AppRequest, 'dependencies' | 'requireLatestFirmware'> {
  return { dependencies: [currency, ...toAppRequests(dependencies)], requireLatestFirmware: true }
}
