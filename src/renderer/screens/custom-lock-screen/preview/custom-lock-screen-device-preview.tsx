import { getCropDimensions, type LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'

type Props = {
  deviceModelId: LockScreenModelId
  /** Address of the picture. */
  source?: string | undefined
  /** How much of the picture the device has, from 0 to 1. */
  loadingProgress?: number | undefined
  /** The device asks whether to keep the picture. */
  showConfirmationButton?: boolean | undefined
}

/** Corners of the device and of its screen. */
const shapes: Record<LockScreenModelId, { body: string; screen: string }> = {
  tavro: { body: 'rounded-lg p-8', screen: 'rounded-sm' },
  mirel: { body: 'rounded-xl p-10 pb-20', screen: 'rounded-xs' },
  kyra: { body: 'rounded-2xl p-12', screen: 'rounded-xl' },
}

/** The lock screen with this picture. */
export function CustomLockScreenDevicePreview(props: Props) {
  const { deviceModelId, source, loadingProgress = 1, showConfirmationButton } = props
  const { t } = useTranslation()
  const { width, height } = getCropDimensions(deviceModelId)
  const { body, screen } = shapes[deviceModelId]
  return (
    <div className={cn('w-fit shrink-0 bg-black outline-1 outline-muted', body)}>
      <div
        className={cn('relative h-[280px] overflow-hidden bg-grey', screen)}
        style={{ aspectRatio: `${width} / ${height}` }}
      >
        {source && (
          <img
            src={source}
            alt={t('customImage.preview')}
            className="size-full"
            style={{ clipPath: `inset(0 0 ${100 - 100 * loadingProgress}% 0)` }}
          />
        )}
        {loadingProgress < 1 && (
          <div
            role="progressbar"
            aria-label={t('customImage.progress')}
            aria-valuenow={Math.round(100 * loadingProgress)}
            className="absolute inset-x-24 top-1/2 h-4 overflow-hidden rounded-full bg-white"
          >
            <div className="h-full bg-black" style={{ width: `${100 * loadingProgress}%` }} />
          </div>
        )}
        {showConfirmationButton && (
          <div className="absolute inset-x-12 bottom-12 rounded-full bg-black py-8 text-center body-4 text-white outline-1 outline-white">
            {t('customImage.keep')}
          </div>
        )}
      </div>
    </div>
  )
}
