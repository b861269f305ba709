import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'
import { LocalizedErrorText } from '#design/components/form/localized-error-text.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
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
            <Box alignItems="center" gap={12} selectable>
              <Text ff="Inter|SemiBold" fontSize={6} color="neutral.c100" textAlign="center">
                <LocalizedErrorText error={error} noLink />
              </Text>
              <Text fontSize={4} color="neutral.c80" textAlign="center">
                <LocalizedErrorText error={error} field="description" />
              </Text>
              {onRetry && (
                <Button primary mt={3} onClick={() => onRetry()}>
                  {t('common.retry')}
                </Button>
              )}
            </Box>
          )
        }
      />
    </Modal>
  )
}
