import type { ReactNode } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody, type ModalBodyProps } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'

export type ConfirmModalProps = Omit<ModalBodyProps, 'render' | 'renderFooter'> & {
  isOpened: boolean
  /** Names the question in the analytics. */
  analyticsName: string
  subTitle?: ReactNode
  desc?: ReactNode
  renderIcon?: (() => ReactNode) | undefined
  children?: ReactNode
  confirmText?: ReactNode
  cancelText?: ReactNode
  isDanger?: boolean | undefined
  /** What was confirmed is under way. */
  isLoading?: boolean | undefined
  /** The user may still close it by then. */
  cancellable?: boolean | undefined
  onConfirm(): void
  /** Without it the user can only confirm. */
  onReject?: (() => void) | undefined
  centered?: boolean | undefined
  narrow?: boolean | undefined
}

/** A question that comes before something happens. Its owner opens and closes it. */
export function ConfirmModal(props: ConfirmModalProps) {
  const { isOpened, analyticsName, subTitle, desc, renderIcon, children, ...others } = props
  const { confirmText, cancelText, isDanger, isLoading, cancellable, ...rest } = others
  const { onConfirm, onReject, onClose, centered = true, narrow, ...body } = rest
  const { t } = useTranslation()
  const close = isLoading && !cancellable ? undefined : onClose
  return (
    <Modal
      name="MODAL_CONFIRM"
      isOpened={isOpened}
      onClose={close}
      centered={centered}
      width={narrow ? 380 : undefined}
      preventBackdropClick={isLoading}
    >
      <TrackPage category="Modal" name={analyticsName} />
      <ModalBody
        {...body}
        onClose={close}
        render={() => (
          <Box alignItems="center" gap={16}>
            {subTitle && <Centred ff="Inter|SemiBold">{subTitle}</Centred>}
            {renderIcon?.()}
            {desc && <Centred>{desc}</Centred>}
            {children}
          </Box>
        )}
        renderFooter={() => (
          <Box horizontal grow gap={8} justifyContent="flex-end">
            {!isLoading && onReject && (
              <Button onClick={() => onReject()}>{cancelText ?? t('common.cancel')}</Button>
            )}
            <Button
              primary={!isDanger}
              danger={isDanger}
              isLoading={isLoading}
              disabled={isLoading}
              onClick={() => onConfirm()}
            >
              {confirmText ?? t('common.confirm')}
            </Button>
          </Box>
        )}
      />
    </Modal>
  )
}

const Centred = ({ children, ff }: { children: ReactNode; ff?: string }) => (
  <Text ff={ff ?? 'Inter|Regular'} fontSize={4} color="neutral.c80" textAlign="center">
    {children}
  </Text>
)
