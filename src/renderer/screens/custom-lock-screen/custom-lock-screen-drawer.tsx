import { type ReactNode, useContext, useEffect } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import type { LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { AnalyticsDrawerContext } from '#design/host/analytics-drawer.ts'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { StepProgressIndicator } from '#design/norva/status/step-progress-indicator.tsx'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { StepAdjustImage } from './adjust/step-adjust-image.tsx'
import { StepChooseImage } from './choose/step-choose-image.tsx'
import { StepChooseContrast } from './contrast/step-choose-contrast.tsx'
import { CustomLockScreenDeviceModelTabs } from './flow/device-model-tabs.tsx'
import { StepContainer, StepFooter } from './flow/step-footer.tsx'
import { ANALYTICS_DRAWER, CustomImageStep, pageView } from './picture-steps.ts'
import { CustomLockScreenDevicePreview } from './preview/custom-lock-screen-device-preview.tsx'
import { RemovePicture } from './transfer/remove-picture.tsx'
import { StepTransfer } from './transfer/step-transfer.tsx'
import { type FlowStep, type LockScreenFlow, useLockScreenFlow } from './use-lock-screen-flow.ts'

export type CustomLockScreenDrawerProps = {
  deviceModelId: LockScreenModelId
  hasCustomLockScreen?: boolean
  setHasCustomLockScreen(hasCustomLockScreen: boolean): void
}

const steps: readonly FlowStep[] = Object.values(CustomImageStep)

/** Puts a picture of the user's own on the lock screen, or takes it away. */
export function CustomLockScreenDrawer(props: CustomLockScreenDrawerProps) {
  const { t } = useTranslation()
  const { setAnalyticsDrawerName } = useContext(AnalyticsDrawerContext)
  useEffect(() => setAnalyticsDrawerName(ANALYTICS_DRAWER), [setAnalyticsDrawerName])
  const flow = useLockScreenFlow(props.deviceModelId)
  const number = steps.indexOf(flow.step) + 1
  const View = flow.error ? Failure : views[flow.step]
  return (
    <div className="flex h-full min-h-0 flex-col gap-16">
      {/* In the row of the drawer's own button. */}
      <header className="-mt-[55px] flex min-h-48 shrink-0 items-center gap-12 ps-24 pe-56">
        {number > 0 && <StepProgressIndicator currentStep={number} totalSteps={steps.length} />}
        <h2 className="heading-5-semi-bold text-base">
          {t(number > 0 ? `customImage.steps.${flow.step}` : 'customImage.title')}
        </h2>
      </header>
      <View {...props} flow={flow} />
    </div>
  )
}

type ViewProps = CustomLockScreenDrawerProps & { flow: LockScreenFlow }

const views: Record<FlowStep, (props: ViewProps) => ReactNode> = {
  chooseImage: ({ flow, hasCustomLockScreen = false }) => (
    <StepChooseImage
      {...common(flow)}
      loading={flow.isLoading}
      setLoading={flow.setLoading}
      hasCustomLockScreen={hasCustomLockScreen}
      onClickRemoveCustomImage={() => flow.goTo('remove')}
      onResult={picture => {
        flow.setPicture(picture)
        flow.goTo('adjustImage')
      }}
    />
  ),
  adjustImage: ({ flow }) =>
    flow.picture && (
      <StepAdjustImage
        {...common(flow)}
        src={flow.picture}
        initialCropParams={flow.cropParams}
        setCropParams={flow.setCropParams}
        onResult={flow.setCropped}
        deviceModelPicker={<ModelPicker flow={flow} />}
      />
    ),
  chooseContrast: ({ flow }) =>
    flow.cropped && (
      <StepChooseContrast {...common(flow)} src={flow.cropped} onResult={flow.setContrast} />
    ),
  transferImage: ({ flow, setHasCustomLockScreen }) =>
    flow.contrast && (
      <StepTransfer
        deviceModelId={flow.deviceModelId}
        setStep={flow.goTo}
        result={flow.contrast}
        onExit={() => setDrawer()}
        onResult={() => {
          setHasCustomLockScreen(true)
          flow.goTo('done')
        }}
      />
    ),
  done: ({ flow }) => (
    <End textKey="customImage.done" flow={flow}>
      <TrackPage category="The lock screen has successfully loaded" {...pageView} />
      <CustomLockScreenDevicePreview
        deviceModelId={flow.deviceModelId}
        source={flow.contrast?.previewResult.imageBase64DataUri}
      />
    </End>
  ),
  remove: ({ flow, setHasCustomLockScreen }) => (
    <StepContainer>
      <RemovePicture
        deviceModelId={flow.deviceModelId}
        onRemoved={() => {
          setHasCustomLockScreen(false)
          flow.goTo('removed')
        }}
      />
    </StepContainer>
  ),
  removed: ({ flow }) => <End textKey="removeCurrentPicture.done" flow={flow} />,
}

const common = ({ deviceModelId, setError, goTo }: LockScreenFlow) => ({
  deviceModelId,
  onError: setError,
  setStep: goTo,
})

/** Developers see the flow as it is for the other models. */
function ModelPicker({ flow: { deviceModelId, setDeviceModelId } }: { flow: LockScreenFlow }) {
  return (
    useAppSelector(developerModeSelector) && (
      <CustomLockScreenDeviceModelTabs deviceModelId={deviceModelId} onChange={setDeviceModelId} />
    )
  )
}

function Failure({ flow: { error, goTo } }: ViewProps) {
  const { t } = useTranslation()
  if (!error) return null
  const label = t('customImage.steps.transfer.useAnotherPicture')
  return (
    <StepContainer footer={<StepFooter setStep={goTo} next={{ step: 'chooseImage', label }} />}>
      <TrackPage category={`Error: ${error.name}`} {...pageView} />
      <DeviceActionErrorScreen error={error} />
    </StepContainer>
  )
}

type EndProps = { textKey: string; flow: LockScreenFlow; children?: ReactNode }

function End({ textKey, flow, children }: EndProps) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(flow.deviceModelId)
  return (
    <StepContainer>
      {children}
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: CheckmarkCircle, appearance: 'success' }}
        title={t(textKey, { productName })}
        primaryCta={{ label: t('common.close'), onPress: () => setDrawer() }}
      />
    </StepContainer>
  )
}
