import { useTranslation } from '#core/display/use-translation.ts'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'

const TEXTS = 'families.canton.disclaimer.terms'

export default function TermsModal() {
  const { t } = useTranslation()
  return (
    <Modal
      name="MODAL_CANTON_TERMS"
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t(`${TEXTS}.title`)}
          onClose={onClose}
          render={() => (
            <div className="flex flex-col gap-12">
              <h3 className="body-1-semi-bold">{t(`${TEXTS}.sectionTitle`)}</h3>
              <p className="body-2 whitespace-pre-line text-muted">{t(`${TEXTS}.body`)}</p>
            </div>
          )}
        />
      )}
    />
  )
}
