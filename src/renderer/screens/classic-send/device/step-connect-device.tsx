import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { DeviceActionResultFrame } from '#design/older/steps/device-action-result-frame.tsx'
import { useIsShown } from '#renderer/screens/flow-frame/signing/use-is-shown.ts'
import { useSendSigned } from '#renderer/screens/flow-frame/signing/use-send-signed.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  type TransactionActionResult,
  useTransactionAction,
} from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type StepConnectDeviceProps = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  transaction?: TransactionCommon | null | undefined
  status: TransactionStatus
  transitionTo(stepId: string): void
  onOperationBroadcasted(operation: Operation): void
  onTransactionError(error: Error): void
  setSigned(isSigned: boolean): void
  /** Takes the operation in place of the confirmation step. */
  onConfirmationHandler?: ((operation: Operation) => void) | undefined
  onFailHandler?: ((error: Error) => void) | undefined
  modalName?: string | undefined
  /** What events name it, for dialogs that do not send. */
  analyticsPropertyFlow?: string | undefined
  location?: AnalyticsFlowLocation | undefined
}

/** Has the device sign the transaction, and sends it. */
export function StepConnectDevice({ account, transaction, ...props }: StepConnectDeviceProps) {
  if (!account || !transaction) return null
  return <SignAndBroadcast {...props} account={account} transaction={transaction} />
}

type Props = StepConnectDeviceProps & { account: AccountLike; transaction: TransactionCommon }

function SignAndBroadcast(props: Props) {
  const { account, parentAccount = null, transaction, status } = props
  const action = useTransactionAction()
  const [isSigned, setSigned] = useState(false)
  const outcome = {
    ...useOutcome(props),
    onSigned() {
      // The device has done its part. If it went away now, it would be asked to sign once more.
      setSigned(true)
      props.setSigned(true)
    },
  }
  const sendSigned = useSendSigned(
    { account, parentAccount, transaction, isInNewFlow: false },
    outcome,
  )

  if (isSigned) return <Sending />
  return (
    <DeviceActionScreen
      action={action}
      request={{
        account,
        parentAccount,
        transaction,
        status,
      }}
      analyticsPropertyFlow={props.analyticsPropertyFlow ?? 'send'}
      location={props.location ?? AnalyticsFlowLocation.sendModal}
      onResult={(result: TransactionActionResult) => {
        if ('signedOperation' in result) void sendSigned(result.signedOperation)
        else outcome.onTransactionError(result.transactionSignError)
      }}
    />
  )
}

function Sending() {
  const { t } = useTranslation()
  return (
    <DeviceActionResultFrame>{t('send.steps.confirmation.pending.title')}</DeviceActionResultFrame>
  )
}

/** Tells what came of it, also when the dialog is gone: what has been sent must show up. */
function useOutcome(props: Props) {
  const { onConfirmationHandler, onFailHandler, modalName = 'MODAL_SEND', transitionTo } = props
  const dispatch = useAppDispatch()
  const isShown = useIsShown()

  /** By then, another dialog of that name may be open. */
  const close = () => isShown.current && dispatch(closeModal(modalName as ModalName))
  return {
    onOperationBroadcasted(operation: Operation) {
      if (onConfirmationHandler) {
        close()
        onConfirmationHandler(operation)
        return
      }
      props.onOperationBroadcasted(operation)
      transitionTo('confirmation')
    },
    onTransactionError(error: Error) {
      if (onFailHandler) {
        close()
        onFailHandler(error)
        return
      }
      props.onTransactionError(error)
      transitionTo('confirmation')
    },
  }
}
