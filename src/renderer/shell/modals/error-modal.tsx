import { Suspense } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { ModalBody, type ModalBodyProps } from '#design/older/modal/modal-body.tsx'
import { Modal } from './modal.tsx'

export type ErrorModalProps = Omit<ModalBodyProps, 'render' | 'renderFooter'> & {
  isOpened: boolean
  error?: Error | null | undefined
  onRetry?: (() => void) | undefined
  /** Offers to save the logs, for support. */
  withExportLogs?: boolean | undefined
}

/** Its owner opens and closes it. */
export function ErrorModal(props: ErrorModalProps) {
  const { isOpened, error, onRetry, withExportLogs, onClose, ...body } = props
  return (
    <Modal name="MODAL_ERROR" isOpened={isOpened} onClose={onClose} centered>
      {error && <TrackPage category="Modal" name={error.name} />}
      <ModalBody
        {...body}
        onClose={onClose}
        render={() =>
          error && (
            <Suspense>
              <ErrorDisplay error={error} onRetry={onRetry} withExportLogs={withExportLogs} />
            </Suspense>
          )
        }
      />
    </Modal>
  )
}
