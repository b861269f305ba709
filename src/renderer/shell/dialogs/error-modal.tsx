import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ErrorBody } from '#design/components/alerts/error-body.tsx'
import { ErrorKindIcon } from '#design/components/alerts/error-kind-icon.tsx'
import { Button } from '#design/components/buttons/button.tsx'
import { LocalizedErrorText } from '#design/components/form/localized-error-text.tsx'
import { ModalBody, type ModalBodyProps } from '#design/components/modal/modal-body.tsx'
import { Modal } from '../modals/modal.tsx'

export type ErrorModalProps = Omit<ModalBodyProps, 'render' | 'renderFooter'> & {
  isOpened: boolean
  error?: Error | null | undefined
  onRetry?: (() => void) | undefined
}

/** Its owner opens and closes it. */
export function ErrorModal({ isOpened, error, onRetry, onClose, ...body }: ErrorModalProps) {
  const { t } = useTranslation()
  return (
    <Modal name="MODAL_ERROR" isOpened={isOpened} onClose={onClose} centered backdropColor>
      {error && <TrackPage category="Modal" name={error.name} />}
      <ModalBody
        {...body}
        onClose={onClose}
        render={() =>
          error && (
            <ErrorBody
              top={<ErrorKindIcon error={error} />}
              title={<LocalizedErrorText error={error} noLink />}
              description={<LocalizedErrorText error={error} field="description" />}
              buttons={
                onRetry && (
                  <Button primary onClick={() => onRetry()}>
                    {t('common.retry')}
                  </Button>
                )
              }
            />
          )
        }
      />
    </Modal>
  )
}
