import {
  type DeviceModelId,
  getDeviceModel,
  isDeviceModelId,
} from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { Banner, type BannerProps } from '#design/norva/surfaces/banners/banner.tsx'
import {
  DevicePrompt,
  type DevicePromptProps,
} from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { useHolderHint } from '#renderer/shell/device-action/screens/prompts/use-holder-hint.ts'

type DeviceAnimationPromptProps = Omit<DevicePromptProps, 'modelId' | 'children'> & {
  deviceModelId?: DeviceModelId | undefined
  banner?: Pick<BannerProps, 'appearance' | 'title' | 'description'> | undefined
  testID?: string | undefined
}

/** Asks the user to do something on the device. */
export function DeviceAnimationPrompt(props: DeviceAnimationPromptProps) {
  const { deviceModelId, banner, testID, ...prompt } = props
  const isAnimated = isDeviceModelId(deviceModelId) && deviceModelId !== 'umbra'
  return (
    <div data-testid={testID}>
      <DevicePrompt {...prompt} modelId={isAnimated ? deviceModelId : undefined}>
        {banner && <Banner appearance="info" className="text-start" {...banner} />}
      </DevicePrompt>
    </div>
  )
}

type ContinueOnDeviceStateProps = {
  deviceModelId: DeviceModelId
  deviceName?: string | undefined
  testID?: string | undefined
}

/** For questions that the device explains itself. */
export function ContinueOnDeviceState(props: ContinueOnDeviceStateProps) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(props.deviceModelId)
  return (
    <DeviceAnimationPrompt
      {...props}
      action="continue"
      title={t('deviceIntentExecutor.genericStates.continueOnDevice.title', { productName })}
      description={t('deviceIntentExecutor.genericStates.continueOnDevice.description')}
    />
  )
}

type IntentLoadingStateProps = {
  title: string
  className?: string | undefined
  testID?: string | undefined
}

export function IntentLoadingState({ title, className, testID }: IntentLoadingStateProps) {
  const holderHint = useHolderHint()
  return (
    <div
      data-testid={testID}
      className={cn(
        'flex min-h-208 w-full flex-col items-center justify-center gap-24 text-center',
        className,
      )}
    >
      <LoadingSpinner size={32} />
      <h3 className="heading-5-semi-bold wrap-anywhere text-balance text-base">{title}</h3>
      {holderHint && <p className="body-2 wrap-anywhere text-balance text-muted">{holderHint}</p>}
    </div>
  )
}
