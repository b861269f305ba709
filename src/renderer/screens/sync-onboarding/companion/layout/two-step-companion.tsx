import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Check } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { type TimelineStep, VerticalTimeline } from '#design/older/steps/vertical-timeline.tsx'
import { SecureCryptoStep } from '../../steps/secure-crypto-step.tsx'
import { isStepAfter, type SyncOnboardingStepKey } from '../progress/step-order.ts'
import { StepPanel } from './step-panel.tsx'

export type TwoStepCompanionProps = {
  steps: TimelineStep[]
  activeStepKey: SyncOnboardingStepKey
  isNewSeed: boolean
  /** The second panel of a restored device. */
  installStep: ReactNode
  deviceName: string
  handleComplete(): void
  seedConfiguration: string | undefined
  hasSyncStep: boolean
}

export const isFirstPanelDone = (step: SyncOnboardingStepKey, hasSyncStep: boolean): boolean =>
  isStepAfter(step, hasSyncStep ? 'Sync' : 'Seed')

/** First the device, then something to keep on it. */
export function TwoStepCompanion(props: TwoStepCompanionProps) {
  const { steps, activeStepKey, isNewSeed, installStep, deviceName, hasSyncStep } = props
  const { t } = useTranslation()
  const firstStepDone = isFirstPanelDone(activeStepKey, hasSyncStep)
  const isSuccess = activeStepKey === 'Success'
  const isReady = activeStepKey === 'Ready'
  const root = 'syncOnboarding.manual'
  return (
    <>
      <StepPanel
        title={t(`${root}.${firstStepDone ? 'titleFirstStepDone' : 'title'}`, { deviceName })}
        isTitleHidden={isSuccess}
        isCollapsed={firstStepDone && !isSuccess}
        isComplete={firstStepDone}
        isSuccess={isSuccess}
      >
        {isSuccess ? (
          <SyncOnboardingSuccessStep deviceName={deviceName} />
        ) : (
          <VerticalTimeline steps={steps} />
        )}
      </StepPanel>
      <StepPanel
        title={t(`${root}.secureCryptoTitle`)}
        doneTitle={isReady ? t(`${root}.secureCryptoDoneTitle`) : undefined}
        isCollapsed={!firstStepDone || isSuccess || isReady}
        isComplete={isStepAfter(activeStepKey, 'Apps')}
      >
        {firstStepDone &&
          (isNewSeed ? (
            <SecureCryptoStep
              handleComplete={props.handleComplete}
              seedConfiguration={props.seedConfiguration}
            />
          ) : (
            installStep
          ))}
      </StepPanel>
    </>
  )
}

export function SyncOnboardingSuccessStep({ deviceName }: { deviceName: string }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-16 py-24 text-center">
      <Spot icon={Check} size={72} appearance="success" />
      <h2 className="heading-5-semi-bold">
        {t('syncOnboarding.manual.successStepTitle', { deviceName })}
      </h2>
    </div>
  )
}
