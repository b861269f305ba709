import type { ReactNode } from 'react'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { Note, ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import { getDeviceModelPicture } from '#renderer/shell/device-action/device-looks.ts'
import {
  DruskBackupStep,
  DruskRestoreStep,
  NewSeedStep,
  RestoreChoiceStep,
  SeedSelectionStep,
} from '../../steps/seed/seed-steps.tsx'
import {
  SeedStepFrame,
  type SeedStepProps,
  SeedText,
  useSeedText,
} from '../../steps/seed/seed-texts.tsx'
import { isCardOffered } from './find-step.ts'
import type { Companion } from './use-companion.ts'

type Props = Pick<Companion, 'state' | 'keep'> & { modelId: DeviceModelId }

/** Goes with whatever the device asks on the way to a recovery phrase. */
export function SeedStep({ state, keep, modelId }: Props) {
  const { t } = useTranslation()
  if (!state) return null
  const device = {
    productName: getDeviceModel(modelId).productName,
    deviceIcon: getDeviceModelPicture(modelId),
    druskSupported: true,
  }
  if (isCardOffered(state)) {
    return (
      <div className="flex flex-col items-start gap-16">
        <DruskBackupStep {...device} />
        <Link appearance="gray" size="sm" onClick={() => keep({ isCardDone: true })}>
          {t('syncOnboarding.companion.cardDone')}
        </Link>
      </div>
    )
  }
  const Content = contents[state.currentOnboardingStep] ?? SeedSelectionStep
  return <Content {...device} />
}

const contents: Partial<
  Record<OnboardingStep, (device: SeedStepProps & { druskSupported: boolean }) => ReactNode>
> = {
  NewDevice: NewSeedStep,
  NewDeviceConfirming: NewSeedStep,
  SafetyWarning: NewSeedStep,
  SetupChoiceRestore: RestoreChoiceStep,
  RestoreSeed: RestoreWordsStep,
  RestoreDrusk: DruskRestoreStep,
  RestovaRestore: RestoreRestovaStep,
}

function RestoreWordsStep(device: SeedStepProps) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="restoreWordsContinueOnDevice">
      <SeedText icon={Note} title={t('restoreChoiceSRPTitle')}>
        {t('restoreChoiceSRPDescription')}
      </SeedText>
    </SeedStepFrame>
  )
}

function RestoreRestovaStep(device: SeedStepProps) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="restoreRestovaContinueOnDevice">
      <SeedText icon={ShieldCheck} title={t('restoreChoiceRestovaTitle')}>
        {t('restoreChoiceRestovaDescription')}
      </SeedText>
    </SeedStepFrame>
  )
}
