import { useEffect, useEffectEvent } from 'react'
import { page } from '#core/analytics/track.ts'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useSendSigned } from '#renderer/screens/flow-frame/signing/use-send-signed.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  type TransactionActionResult,
  useTransactionAction,
} from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { StepProps } from '#renderer/shell/device-action/screens/host/step-views.tsx'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'
import { useFlowProperties } from '../../flow/session/use-flow-properties.ts'
import { useRememberRecipient } from '../../recipient/use-remember-recipient.ts'
import { useSponsoredFee } from '../../sponsored/sponsored-fee.ts'
import { ReviewedTransaction, type ReviewedTransactionProps } from './reviewed-transaction.tsx'
import { SendLoadingScreen } from './send-loading-screen.tsx'
import { SendLockedDeviceScreen } from './send-locked-device-screen.tsx'
import { SendSignaturePrompt } from './send-signature-prompt.tsx'

/** The screen of `SIGNATURE`: the device signs the transaction, which then goes to the network. */
export function SignatureStep() {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction, status, bridgePending } = state.transaction
  if (!account || !transaction) return null
  if (state.operation.signed)
    return <SendLoadingScreen messageKey="send.steps.confirmation.pending.title" />
  if (bridgePending) return <SendLoadingScreen messageKey="newSendFlow.sign.preparing" />
  return (
    <Checked
      account={account}
      parentAccount={parentAccount}
      transaction={transaction}
      status={status}
    />
  )
}

/** The last preparation may have found what the one before could not. */
function Checked(review: ReviewedTransactionProps) {
  const { bridgeError } = useSendFlowState().state.transaction
  const { operation } = useSendFlowActions()
  const { errors } = useSponsoredFee().withoutWaivedProblems(review.status)
  const problem = bridgeError ?? Object.values(errors).find(error => error)
  const report = useEffectEvent(() => problem && operation.onTransactionError(problem))
  const isSound = !problem
  useEffect(() => {
    if (!isSound) report()
  }, [isSound])
  return isSound && <Signing {...review} />
}

const views = { sign: SignPrompt, locked: UnlockPrompt }

function Signing(review: ReviewedTransactionProps) {
  const { account, parentAccount = null, transaction, status } = review
  const action = useTransactionAction()
  const { operation } = useSendFlowActions()
  const { isSelected: sponsored } = useSponsoredFee()
  const rememberRecipient = useRememberRecipient()
  const sendSigned = useSendSigned(
    { ...review, isInNewFlow: true, sponsored },
    {
      ...operation,
      onOperationBroadcasted(sent) {
        operation.onOperationBroadcasted(sent)
        rememberRecipient()
      },
    },
  )
  return (
    <DialogBody data-testid="send-signature-step">
      <DeviceActionScreen
        action={action}
        request={{
          account,
          parentAccount,
          transaction,
          status,
        }}
        views={views}
        analyticsPropertyFlow="send"
        location={AnalyticsFlowLocation.sendModal}
        onResult={(result: TransactionActionResult) => {
          if ('signedOperation' in result) void sendSigned(result.signedOperation)
          else operation.onTransactionError(result.transactionSignError)
        }}
      />
    </DialogBody>
  )
}

function SignPrompt({ status: { device } }: StepProps) {
  const { state } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction, status } = state.transaction
  const props = useFlowProperties()
  return (
    <SendSignaturePrompt
      device={device}
      onShown={() => void page({ category: 'Modal send - step device review', props })}
    >
      {device && account && transaction && (
        <ReviewedTransaction
          device={device}
          account={account}
          parentAccount={parentAccount}
          transaction={transaction}
          status={status}
        />
      )}
    </SendSignaturePrompt>
  )
}

function UnlockPrompt({ modelId }: StepProps) {
  return <SendLockedDeviceScreen deviceModelId={modelId} />
}
