import { useTranslation } from '#core/display/use-translation.ts'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { closeModal, type ModalData } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

const name = 'MODAL_TEZOS_UNSTAKE_REQUIRED'

/** Says why the baker stays as long as something is staked with him. */
export default function UnstakeRequiredModal({ reason, ...data }: ModalData[typeof name]) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const open = useOpen()

  function goOn() {
    dispatch(closeModal(name))
    open('MODAL_TEZOS_UNSTAKE', data)()
  }
  return (
    <Modal
      name={name}
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('tezos.unstakeRequired.title')}
          onClose={onClose}
          render={() => <p className="body-2 text-base">{t(`tezos.unstakeRequired.${reason}`)}</p>}
          renderFooter={() => (
            <>
              <StepButton isSecondary onClick={onClose}>
                {t('common.cancel')}
              </StepButton>
              <StepButton data-testid="modal-continue-button" onClick={goOn}>
                {t('tezos.staking.contextMenu.unstake')}
              </StepButton>
            </>
          )}
        />
      )}
    />
  )
}
