import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  type StartExchangeFailure,
  type StartExchangeRequest,
  type StartExchangeResult,
  type StartExchangeTask,
  useStartExchangeAction,
} from '#renderer/shell/device-action/adapters/use-start-exchange-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type PlatformExchangeRequest = StartExchangeRequest & {
  /** Speaks with the device's Exchange app. */
  startExchange: StartExchangeTask
  onResult?(result: StartExchangeResult): void
  onCancel?(reason: Error | StartExchangeFailure | { error: Error }): void
}

type Outcome = {
  startExchangeResult?: StartExchangeResult
  startExchangeError?: StartExchangeFailure
}

/** Begins an exchange on the device for an embedded app. */
export default function PlatformExchangeStartModal(props: PlatformExchangeRequest) {
  const { exchangeType, provider, exchange, startExchange, onResult, onCancel } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const action = useStartExchangeAction(startExchange)
  // Another one would begin another exchange.
  const [request] = useState({ exchangeType, provider, exchange })
  const close = () => void dispatch(closeModal('MODAL_PLATFORM_EXCHANGE_START'))

  function finish({ startExchangeResult, startExchangeError }: Outcome) {
    if (startExchangeResult) onResult?.(startExchangeResult)
    if (startExchangeError) onCancel?.(startExchangeError)
    close()
  }

  function leave() {
    onCancel?.({ error: new Error('Interrupted by user') })
    close()
  }

  return (
    <Modal name="MODAL_PLATFORM_EXCHANGE_START" centered preventBackdropClick onClose={leave}>
      <ModalBody
        title={t('common.connectDevice')}
        onClose={leave}
        render={() => (
          <DeviceActionScreen
            action={action}
            request={request}
            location={AnalyticsFlowLocation.exchange}
            onResult={finish}
          />
        )}
      />
    </Modal>
  )
}
