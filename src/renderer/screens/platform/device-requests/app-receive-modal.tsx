import { useMemo, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { type FlowStep, FlowStepper } from '#design/older/steps/flow-stepper.tsx'
import { VerifyOrContinueFooter } from '#design/older/steps/step-buttons.tsx'
import { ReceiveFundsStep } from '#renderer/screens/receive/address/receive-funds-step.tsx'
import { ReceiveConnectDeviceFooter } from '#renderer/screens/receive/device/receive-connect-device-footer.tsx'
import { ReceiveConnectDeviceStep } from '#renderer/screens/receive/device/receive-connect-device-step.tsx'
import type {
  AddressVerification,
  ReceiveFlow,
  ReceiveStepId,
} from '#renderer/screens/receive/dialog/receive-steps.ts'
import { useReceiveFlow } from '#renderer/screens/receive/dialog/use-receive-flow.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type AppReceiveRequest = {
  account: AccountLike
  parentAccount?: Account | undefined
  /** The user has seen the address, on the device or without one. */
  onResult(): void
  onCancel(reason: Error): void
}

/** Shows the address of an account to which an embedded app wants to send. */
export default function AppReceiveModal(request: AppReceiveRequest) {
  const { account, parentAccount, onResult, onCancel } = request
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [stepId, setStepId] = useState<ReceiveStepId>('device')
  const [verification, setVerification] = useState<AddressVerification>({
    isAddressVerified: null,
    verifyAddressError: null,
  })
  const steps = useMemo(() => makeSteps(t, onResult), [t, onResult])

  function leave() {
    onCancel(verification.verifyAddressError ?? new Error('Canceled by user'))
    dispatch(closeModal('MODAL_APP_RECEIVE'))
  }

  const flow = useReceiveFlow({
    ...verification,
    stepId,
    params: { account, parentAccount },
    onChangeStepId: setStepId,
    onChangeAddressVerified: (isAddressVerified, verifyAddressError = null) =>
      setVerification({ isAddressVerified, verifyAddressError }),
    onClose: leave,
  })
  return (
    <Modal name="MODAL_APP_RECEIVE" centered preventBackdropClick onClose={leave}>
      <FlowStepper
        {...flow}
        title={t('receive.title')}
        steps={steps}
        stepId={stepId}
        onStepChange={({ id }) => setStepId(id as ReceiveStepId)}
        onClose={leave}
      />
    </Modal>
  )
}

const makeSteps = (t: (key: string) => string, onResult: () => void): FlowStep<ReceiveFlow>[] => [
  {
    id: 'device',
    label: t('receive.steps.connectDevice.label'),
    component: ReceiveConnectDeviceStep,
    footer: ({ currencyName, onSkipDevice, transitionTo }) => (
      <ReceiveConnectDeviceFooter
        isBuying
        currencyName={currencyName}
        onSkipConfirm={() => {
          onSkipDevice()
          transitionTo('receive')
        }}
      />
    ),
  },
  {
    id: 'receive',
    label: t('receive.steps.receiveFunds.label'),
    component: ReceiveFundsStep,
    footer: ({ isAddressVerified, isDeviceSkipped, onResetSkip, transitionTo, closeModal }) => {
      if (!isAddressVerified && !isDeviceSkipped) return null
      const verify = () => {
        onResetSkip()
        transitionTo('device')
      }
      return (
        <VerifyOrContinueFooter
          onVerify={isDeviceSkipped ? verify : undefined}
          onContinue={() => {
            onResult()
            closeModal()
          }}
        />
      )
    },
  },
]
