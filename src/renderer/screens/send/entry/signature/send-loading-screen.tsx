import { useTranslation } from '#core/display/use-translation.ts'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'

/** Nothing to do but to wait. */
export function SendLoadingScreen({ messageKey }: { messageKey: string }) {
  const { t } = useTranslation()
  return (
    <DialogBody data-testid="send-loading">
      <DeviceBlocker />
      <div role="status" className="flex flex-col items-center gap-24 py-64 text-center">
        <LoadingSpinner size={58} aria-hidden="true" />
        <p className="body-1-semi-bold">{t(messageKey)}</p>
      </div>
    </DialogBody>
  )
}
