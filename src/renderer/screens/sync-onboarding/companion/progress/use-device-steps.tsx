import type { ReactNode } from 'react'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { TimelineStep } from '#design/older/steps/vertical-timeline.tsx'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { WalletSyncStep } from '../../steps/wallet-sync-step.tsx'
import { SoftwareCheckStep } from '../software-check/software-check-step.tsx'
import { SeedStep } from './seed-step.tsx'
import { isStepAfter, type SyncOnboardingStepKey } from './step-order.ts'
import type { Companion } from './use-companion.ts'

/** What has to be done until the device is set up, as a timeline. */
export function useDeviceSteps(companion: Companion, modelId: DeviceModelId): TimelineStep[] {
  const { t } = useTranslation()
  const { stepKey, hasSyncStep, memory, keep } = companion
  const isInSync = useAppSelector(state => Boolean(trustchainSelector(state)?.rootId))
  const { productName } = getDeviceModel(modelId)

  const explain = (key: SyncOnboardingStepKey) => (
    <p className="body-2 text-muted">{t(`syncOnboarding.companion.steps.${key}.description`)}</p>
  )
  const bodies: [SyncOnboardingStepKey, () => ReactNode][] = [
    ['Check', () => <SoftwareCheckStep {...companion} />],
    ['Name', () => explain('Name')],
    ['Pin', () => explain('Pin')],
    ['Seed', () => <SeedStep {...companion} modelId={modelId} />],
  ]
  if (hasSyncStep) {
    const handleContinue = () => keep({ isSyncDone: true })
    bodies.push([
      'Sync',
      () => (
        <WalletSyncStep
          isTalisoSyncActive={isInSync}
          deviceName={productName}
          seedConfiguration={memory.seedConfiguration}
          handleContinue={handleContinue}
        />
      ),
    ])
  }

  // Whoever was quicker than the wallet has the check after the recovery phrase.
  const isCheckLate = companion.state?.isOnboarded && memory.check !== 'early'
  if (isCheckLate) bodies.splice(3, 0, ...bodies.splice(0, 1))
  const place = bodies.findIndex(([key]) => key === stepKey)
  const isAllDone = stepKey !== undefined && isStepAfter(stepKey, 'Sync')

  return bodies.map(([key, renderBody], index) => ({
    key,
    title: t(`syncOnboarding.companion.steps.${key}.title`, { productName }),
    status:
      isAllDone || (place !== -1 && index < place)
        ? 'completed'
        : index === place
          ? 'active'
          : 'inactive',
    hasLoader: key === 'Check' && companion.check.isRunning,
    renderBody,
  }))
}
