import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import {
  isCustomLockScreenSupported,
  type LockScreenModelId,
} from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import {
  type LoadImageRequest,
  type LoadImageState,
  loadImageAction,
} from '#device/firmware/load-picture.ts'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { devicePictureUpdated } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { CustomLockScreenDevicePreview } from '../preview/custom-lock-screen-device-preview.tsx'

export type CustomImageDeviceActionProps = {
  device?: Device | null | undefined
  deviceModelId: LockScreenModelId
  /** The picture for the device, and the same one to look at. */
  hexImage: string
  source: string
  /** False for a picture that was read from a device. */
  padImage?: boolean
  /** The picture was there before a firmware update. */
  restore?: boolean
  /** A failure brings its own ways on; otherwise they are up to the caller. */
  inlineRetry?: boolean
  onStart?(): void
  onResult?(picture: { imageHash: string; imageSize: number }): void
  onError?(error: Error): void
  onSkip?(): void
  onTryAnotherImage?(): void
  /** Told whether the device is at work. */
  blockNavigation?(isBlocked: boolean): void
}

/** Puts a picture on the device, whose user is asked before and after. */
export function CustomImageDeviceAction(props: CustomImageDeviceActionProps) {
  const [attempt, setAttempt] = useState(0)
  return <Transfer {...props} key={attempt} remountMe={() => setAttempt(attempt + 1)} />
}

type TransferProps = CustomImageDeviceActionProps & { remountMe(): void }

function Transfer({ remountMe, ...props }: TransferProps) {
  const { deviceModelId, hexImage, padImage = true } = props
  const dispatch = useAppDispatch()
  const device = isUsable(props) ? props.device : null
  const request: LoadImageRequest = { hexImage, padImage, deviceModelId }
  const status = loadImageAction.useHook(device, request)
  useReports(props, device, status.error)

  const View = views.find(([isReached]) => isReached(status))?.[1]
  if (View) return <View {...props} status={status} remountMe={remountMe} />
  return (
    <DeviceActionContent
      status={status}
      request={request}
      payload={loadImageAction.mapResult(status)}
      overridesPreferredDeviceModel={deviceModelId}
      onResult={picture => {
        if (!device) return
        dispatch(devicePictureUpdated(picture))
        props.onResult?.(picture)
      }}
    />
  )
}

/** Another model has another screen. */
function isUsable({ device, deviceModelId }: CustomImageDeviceActionProps): boolean {
  return device?.modelId === deviceModelId && isCustomLockScreenSupported(device.modelId)
}

function useReports(
  { onStart, onError, blockNavigation }: CustomImageDeviceActionProps,
  device: Device | null | undefined,
  error: Error | null,
) {
  // One that is back soon after a failure waits for another attempt.
  const isAtWork = Boolean(device) && !error
  const reportStart = useEffectEvent(() => onStart?.())
  const reportError = useEffectEvent((error: Error) => onError?.(error))
  const block = useEffectEvent((isBlocked: boolean) => blockNavigation?.(isBlocked))
  useEffect(() => {
    if (isAtWork) reportStart()
  }, [isAtWork])
  useEffect(() => {
    if (error) reportError(error)
  }, [error])
  useEffect(() => block(isAtWork), [isAtWork])
}

type ViewProps = TransferProps & { status: LoadImageState }

const views: [(status: LoadImageState) => unknown, (props: ViewProps) => ReactNode][] = [
  [status => status.imageLoadRequested, LoadQuestion],
  [status => status.loadingImage, Loading],
  [status => status.imageCommitRequested, CommitQuestion],
  [status => status.error, Failure],
]

function LoadQuestion({ deviceModelId, restore }: ViewProps) {
  const { t } = useTranslation()
  return (
    <>
      <DeviceBlocker />
      <DevicePrompt
        modelId={deviceModelId}
        action="allowManager"
        title={t(`customImage.steps.transfer.${restore ? 'allowConfirmPreview' : 'allowPreview'}`, {
          productName: getDeviceModel(deviceModelId).productName,
        })}
      />
    </>
  )
}

const ALMOST_THERE = 0.9

function Loading({ deviceModelId, source, status, device }: ViewProps) {
  const { t } = useTranslation()
  const productName = device?.deviceName || getDeviceModel(deviceModelId).productName
  const { progress } = status
  return (
    <WithPicture
      title={t(
        `customImage.steps.transfer.${progress > ALMOST_THERE ? 'voila' : 'loadingPicture'}`,
        { productName },
      )}
    >
      <CustomLockScreenDevicePreview
        deviceModelId={deviceModelId}
        source={source}
        loadingProgress={progress}
      />
    </WithPicture>
  )
}

function CommitQuestion({ deviceModelId, source, restore, device }: ViewProps) {
  const { t } = useTranslation()
  const productName = device?.deviceName || getDeviceModel(deviceModelId).productName
  return (
    <WithPicture
      title={t(
        `customImage.steps.transfer.${restore ? 'confirmRestorePicture' : 'confirmPicture'}`,
        { productName },
      )}
    >
      <CustomLockScreenDevicePreview
        deviceModelId={deviceModelId}
        source={source}
        showConfirmationButton
      />
    </WithPicture>
  )
}

const WithPicture = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="flex flex-col items-center gap-24 text-center">
    <DeviceBlocker />
    {children}
    <h3 className="heading-5-semi-bold text-balance text-base">{title}</h3>
  </div>
)

export const isPictureRefusal = (error: unknown) =>
  isErrorNamed(error, 'ImageLoadRefusedOnDevice', 'ImageCommitRefusedOnDevice')

function Failure(props: ViewProps) {
  const { status, inlineRetry = true, onTryAnotherImage, onSkip, remountMe } = props
  const { t } = useTranslation()
  if (!status.error) return null
  const isRefusal = isPictureRefusal(status.error)
  const tryAgain = (isRefusal && onTryAnotherImage) || remountMe
  return (
    <div className="flex w-full flex-col items-center gap-24">
      <Explanation {...props} error={status.error} />
      {inlineRetry && (
        <div className="flex w-full flex-col gap-12">
          <ActionButton size="lg" isFull onClick={() => tryAgain()}>
            {t(isRefusal ? 'customImage.steps.transfer.uploadAnotherImage' : 'common.retry')}
          </ActionButton>
          {isRefusal && onSkip && (
            <ActionButton size="lg" isFull appearance="gray" onClick={() => onSkip()}>
              {t('customImage.steps.transfer.doThisLater')}
            </ActionButton>
          )}
        </div>
      )}
    </div>
  )
}

function Explanation({ error, device }: ViewProps & { error: Error }) {
  const { t } = useTranslation()
  // The usual text speaks of an app that does not fit.
  if (isErrorNamed(error, 'ManagerNotEnoughSpace')) {
    return (
      <StatusContent
        preset="error"
        title={t('errors.ManagerNotEnoughSpace.title')}
        description={t('customImage.steps.transfer.full')}
      />
    )
  }
  const look = { Icon: uiIcons.WarningMedium, iconColor: 'warning.c70' as const }
  return (
    <DeviceActionErrorScreen error={error} device={device} {...(isPictureRefusal(error) && look)} />
  )
}
