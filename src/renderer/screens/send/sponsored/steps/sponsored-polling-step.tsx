import { useTranslation } from '#core/display/use-translation.ts'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'

/** The screen of `SPONSORED_POLLING`: the energy is paid for and on its way. */
export function SponsoredPollingStep() {
  const { t } = useTranslation()
  return (
    <DialogBody data-testid="send-sponsored-polling">
      <div role="status" className="flex flex-col items-center gap-16 py-32 text-center">
        <LoadingSpinner size={56} aria-hidden="true" />
        <p className="heading-5-semi-bold">{t('newSendFlow.sponsoredPolling.title')}</p>
        <p className="body-2 text-balance text-muted">
          {t('newSendFlow.sponsoredPolling.description')}
        </p>
      </div>
    </DialogBody>
  )
}
