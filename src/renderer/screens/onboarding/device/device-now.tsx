import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import {
  PelloAFrame,
  PelloCFrame,
  PortraitDeviceFrame,
} from '#design/wallet/device-pictures/device-frames.tsx'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import { UsbCable } from '#design/wallet/device-pictures/usb-cable.tsx'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

type Props = {
  modelId: DeviceModelId
  isConnected: boolean
  isLocked: boolean
  state: OnboardingState | null
  /** Says what to do on the device for it. Null where the screen is about something else. */
  useCase: OnboardingUseCase | null
  /** For who has plugged it in, and sees nothing happen. */
  hasHelp?: boolean
}

/** The user's device with what it shows at this moment. */
export function DeviceNow(props: Props) {
  const { modelId, isConnected, isLocked, state, useCase, hasHelp = true } = props
  const { t } = useTranslation()
  const openUsbHelp = useWayTo('/USBTroubleshooting')
  const { productName } = getDeviceModel(modelId)
  const screen = useScreenText({ isConnected, isLocked, state })
  const isStepKnown = isLocked || (state && state.currentOnboardingStep !== 'Unknown')
  const caption = isConnected ? (isStepKnown ? 'shows' : 'isConnected') : 'plugIn'
  const hint = isConnected && !isLocked && state && useCase && findHint(state, useCase)
  return (
    <section aria-live="polite" className="flex flex-col items-center gap-32 p-24">
      <div className="flex items-center justify-center" aria-hidden>
        <UsbCable
          active
          state={isConnected ? 'connected' : 'connecting'}
          className={isConnected ? '-me-4 shrink-0' : 'me-20 shrink-0'}
        />
        <DevicePicture modelId={modelId} text={screen} />
      </div>
      <div className="flex flex-col items-center gap-8 text-center">
        <p className="body-1-semi-bold text-balance">
          {t(`onboarding.device.${caption}`, { text: screen, productName })}
        </p>
        {hint && (
          <p className="body-2 text-balance text-muted">{t(`onboarding.device.hints.${hint}`)}</p>
        )}
        {hasHelp && !isConnected && openUsbHelp && (
          <Link appearance="gray" size="sm" onClick={openUsbHelp}>
            {t('onboarding.device.notSeen')}
          </Link>
        )}
      </div>
    </section>
  )
}

/** The way on, where the screen of the device alone does not tell it. */
function findHint(
  { currentOnboardingStep: step }: OnboardingState,
  useCase: OnboardingUseCase,
): string | undefined {
  if (step.startsWith('Welcome')) return 'welcome'
  if (step === 'SafetyWarning') return 'safetyWarning'
  if (step === 'SetupChoice') return useCase === 'setup-device' ? 'new' : 'restore'
  if (step === 'SetupChoiceRestore') return useCase === 'restova' ? 'restova' : 'words'
}

function useScreenText({
  isConnected,
  isLocked,
  state,
}: Pick<Props, 'isConnected' | 'isLocked' | 'state'>): string {
  const { t } = useTranslation()
  if (!isConnected) return ''
  if (isLocked) return t('onboarding.device.locked')
  if (!state) return t('onboarding.device.connected')
  return t(`onboarding.device.steps.${state.currentOnboardingStep}`, {
    word: state.seedWordIndex + 1,
    count: state.seedPhraseWordCount ?? 24,
  })
}

/** Where the screen lies in the drawing of the body. */
const bodies = {
  stick: { Frame: PelloAFrame, screen: { x: 12, y: 9, width: 80, height: 28 }, scale: 1.9 },
  blade: { Frame: PelloCFrame, screen: { x: 38, y: 7, width: 80, height: 28 }, scale: 1.6 },
  slab: {
    Frame: PortraitDeviceFrame,
    screen: { x: 10, y: 12, width: 96, height: 120 },
    scale: 1.4,
  },
}
const bodyOfModel: Partial<Record<DeviceModelId, keyof typeof bodies>> = {
  umbra: 'stick',
  pelloA: 'stick',
  pelloB: 'stick',
  pelloC: 'blade',
}

function DevicePicture({ modelId, text }: { modelId: DeviceModelId; text: string }) {
  const { Frame, screen, scale } = bodies[bodyOfModel[modelId] ?? 'slab']
  return (
    <div style={{ zoom: scale }}>
      <Frame>
        <rect {...screen} rx={3} fill="#000" stroke="#6b6873" strokeWidth={0.5} />
        <foreignObject {...screen}>
          <div className="flex h-full items-center justify-center px-4 text-center text-[7px] leading-[9px] font-[600] text-[#fff]">
            {text}
          </div>
        </foreignObject>
      </Frame>
    </div>
  )
}
