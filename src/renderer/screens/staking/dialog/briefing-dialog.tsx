import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalName } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type BriefingDialogProps = {
  name: ModalName
  title: string
  children: ReactNode
  /** Stands before the buttons. */
  link?: ReactNode
  /** Opens what comes next; this dialog is closed by then. */
  onNext(): void
  nextLabel?: string | undefined
  nextDisabled?: boolean | undefined
  /** In pixels. */
  width?: number | undefined
}

/** Says what the user should know before another dialog begins. */
export function BriefingDialog(props: BriefingDialogProps) {
  const { name, title, children, link, nextLabel, nextDisabled, onNext, width } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()

  function goOn() {
    dispatch(closeModal(name))
    onNext()
  }

  return (
    <Modal
      name={name}
      centered
      width={width}
      render={({ onClose }) => (
        <ModalBody
          title={title}
          onClose={onClose}
          render={() => children}
          renderFooter={() => (
            <>
              {link}
              <StepButton isSecondary onClick={onClose}>
                {t('common.cancel')}
              </StepButton>
              <StepButton
                data-testid="modal-continue-button"
                disabled={nextDisabled}
                onClick={goOn}
              >
                {nextLabel ?? t('common.continue')}
              </StepButton>
            </>
          )}
        />
      )}
    />
  )
}
