import { useState } from 'react'
import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { completeExchange } from '#exchange/completion/complete-exchange.ts'
import { toPaymentError } from '#exchange/completion/exchange-errors.ts'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import type { CompleteExchangeOfApp } from '#renderer/screens/platform/device-requests/modals.ts'
import { completeExchangeAction } from '#renderer/shell/device-action/adapters/complete-exchange-action.ts'
import { useTransactionAction } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { StepProps } from '#renderer/shell/device-action/screens/host/step-views.tsx'
import { DeviceActionLoadingScreen } from '#renderer/shell/device-action/screens/prompts/device-action-loading-screen.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { ExchangeApproval } from './exchange-approval.tsx'
import { ExchangeCompletedStep } from './exchange-completed-step.tsx'
import { useExchangeCompletion } from './use-exchange-completion.ts'

/** Completes an exchange that an embedded app has agreed on with a provider. */
export default function CompleteExchangeModal(props: CompleteExchangeOfApp) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const close = () => void dispatch(closeModal('MODAL_COMPLETE_EXCHANGE'))
  return (
    <Modal name="MODAL_COMPLETE_EXCHANGE" centered preventBackdropClick onClose={close}>
      <ModalBody
        title={t('swap2.exchangeDrawer.title')}
        onClose={close}
        render={() => <ExchangeSteps {...props} />}
      />
    </Modal>
  )
}

/** Of the device. An exchange does not go on where it was. */
const losses = ['LockedDeviceError', 'DisconnectedDevice', 'DisconnectedDeviceDuringOperation']

function ExchangeSteps(offer: CompleteExchangeOfApp) {
  const { t } = useTranslation()
  const { phase, fail, sign, send } = useExchangeCompletion(offer, offer)
  const [approval] = useState(() => completeExchangeAction(completeExchange))
  const [approvalViews] = useState(() => ({
    sign: (step: StepProps) => <ExchangeApproval {...step} offer={offer} />,
  }))
  const signature = useTransactionAction()
  switch (phase.id) {
    case 'working':
      return <DeviceActionLoadingScreen />
    case 'sending':
      return (
        <DeviceActionLoadingScreen>
          {t('send.steps.confirmation.pending.title')}
        </DeviceActionLoadingScreen>
      )
    case 'failed':
      return (
        <ErrorDisplay
          error={phase.error}
          withExportLogs
          list={isErrorNamed(phase.error, ...losses) && t('swap2.exchangeDrawer.interrupted')}
        />
      )
    case 'completed':
      return (
        <ExchangeCompletedStep {...offer} swapId={phase.swapId} isUnanswered={phase.isUnanswered} />
      )
    case 'approval':
      return (
        <DeviceActionScreen
          key="approval"
          action={approval}
          request={phase.request}
          views={approvalViews}
          onResult={result => {
            if ('completeExchangeError' in result) fail(result.completeExchangeError)
            else void sign(result.completeExchangeResult)
          }}
        />
      )
    case 'signature': {
      const { transaction } = phase.request
      return (
        <>
          <p className="px-24 text-center body-2 text-balance text-muted">
            <Trans
              i18nKey="swap2.exchangeDrawer.payment"
              values={{
                currency: offer.exchange.fromCurrency.name,
                provider: getProviderName(offer.provider) || offer.provider,
              }}
              components={[<strong key="provider" className="text-base" />]}
            />
          </p>
          <DeviceActionScreen
            key="signature"
            action={signature}
            request={phase.request}
            onResult={result => {
              if ('transactionSignError' in result)
                fail(toPaymentError(result.transactionSignError))
              else void send({ transaction, signedOperation: result.signedOperation })
            }}
          />
        </>
      )
    }
  }
}
