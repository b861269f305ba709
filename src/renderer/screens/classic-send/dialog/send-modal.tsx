import { useEffect, useEffectEvent, useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useOpenSendFlow } from '#renderer/screens/send/entry/opening/use-open-send-flow.ts'
import { getSendFlowDescriptor } from '#renderer/screens/send/flow/currency/send-flow-descriptor.ts'
import { shouldSkipToAmountStep } from '#renderer/screens/send/flow/skip-recipient-step.ts'
import { useNewSendFlowFeature } from '#renderer/screens/send/flow/use-new-send-flow-feature.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { closeModal, type ModalData } from '#renderer/shell/store/modals.slice.ts'
import { setMemoTagInfoDisplay } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useIsSendable } from '../recipient/use-is-sendable.ts'
import { SendModalBody } from './send-modal-body.tsx'
import { isSendStepLocked } from './send-steps.ts'

type Params = NonNullable<ModalData['MODAL_SEND']>

/** Opens the dialog that serves the account; without one, asks for it first. */
export default function SendModal(params: Params) {
  const { account, parentAccount, transaction } = params
  const newFlow = useNewSendFlowFeature()
  const isSendable = useIsSendable()
  const hasSendable = useAppSelector(state => accountsSelector(state).some(isSendable))
  if (!account) {
    const isServed = hasSendable && !newFlow.isEnabledForFamily()
    return isServed ? <ClassicSendDialog {...params} /> : <LeaveForOpener {...params} />
  }
  const isNew = newFlow.isEnabledForFamily(
    newFlow.getFamilyFromAccount(account, parentAccount),
    newFlow.getCurrencyIdFromAccount(account, parentAccount),
  )
  // The newer dialog would drop a transaction that a family has prepared.
  return isNew && !transaction ? <LeaveForOpener {...params} /> : <ClassicSendDialog {...params} />
}

function LeaveForOpener(params: Params) {
  const dispatch = useAppDispatch()
  const { openSend } = useOpenSendFlow()
  const leave = useEffectEvent(() => {
    dispatch(closeModal('MODAL_SEND'))
    openSend(params)
  })
  useEffect(() => leave(), [])
  return null
}

function ClassicSendDialog(params: Params) {
  const dispatch = useAppDispatch()
  const [chosenStep, changeStep] = useState<string>()
  const stepId = chosenStep ?? findFirstStep(params)

  function close() {
    dispatch(
      setMemoTagInfoDisplay({ isMemoTagBoxVisible: false, forceAutoFocusOnMemoField: false }),
    )
    dispatch(closeModal('MODAL_SEND'))
    params.onClose?.()
  }

  return (
    <Modal
      name="MODAL_SEND"
      centered
      preventBackdropClick={isSendStepLocked(stepId)}
      onClose={close}
    >
      <SendModalBody
        title={params.title}
        stepId={stepId}
        onChangeStepId={changeStep}
        onClose={close}
        params={params}
      />
    </Modal>
  )
}

function findFirstStep(params: Params): string {
  const descriptor = getSendFlowDescriptor(params.account && getAccountCurrency(params.account))
  if (shouldSkipToAmountStep(params, descriptor)) return 'amount'
  return params.stepId ?? 'recipient'
}
