import { useState } from 'react'
import { useNavigate } from 'react-router'
import {
  type DeviceModelId,
  getDeviceModel,
  isSyncOnboardingSupported,
} from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ShieldCheck, TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'
import { useContactSupport } from '#renderer/shell/device-action/screens/errors/use-contact-support.ts'
import { doubtAllAddresses } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { forgetOnboarding } from '../container/onboarding-memory.ts'
import { ErrorWithRetryPanel } from '../pieces/error-with-retry-panel.tsx'

export type DeviceSurprise = 'touchscreen' | 'alreadySetUp' | 'notSetUp'

type Situation = {
  useCase: OnboardingUseCase
  device: Device | null
  state: OnboardingState | null
  /** The wallet has seen this device without a recovery phrase. */
  wasNew: boolean
}

/** The device that is plugged in is another one than the user said. */
export function findSurprise({
  useCase,
  device,
  state,
  wasNew,
}: Situation): DeviceSurprise | undefined {
  if (!device) return undefined
  if (isSyncOnboardingSupported(device.modelId)) return 'touchscreen'
  const isConnecting = useCase === OnboardingUseCase.connectDevice
  if (state && !state.isOnboarded && isConnecting) return 'notSetUp'
  if (state?.isOnboarded && !isConnecting && !wasNew) return 'alreadySetUp'
  return undefined
}

type Props = {
  surprise: DeviceSurprise
  modelId: DeviceModelId
  onChangeUseCase(useCase: OnboardingUseCase): void
}

export function DeviceNotice({ surprise, modelId, onChangeUseCase }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const contactSupport = useContactSupport()
  const [isStrange, setStrange] = useState(false)
  const { productName } = getDeviceModel(modelId)
  const root = `onboarding.surprise.${isStrange ? 'strange' : surprise}`
  const texts = {
    title: t(`${root}.title`, { productName }),
    description: t(`${root}.description`, { productName }),
    retryLabel: t(`${root}.action`, { productName }),
  }
  if (isStrange) {
    const leave = () => navigate('/onboarding/select-device')
    return (
      <ErrorWithRetryPanel {...texts} onRetry={leave}>
        {contactSupport && (
          <ActionButton appearance="gray" onClick={contactSupport}>
            {t('onboarding.surprise.support')}
          </ActionButton>
        )}
      </ErrorWithRetryPanel>
    )
  }
  const isRisky = surprise === 'alreadySetUp'
  function warn() {
    forgetOnboarding()
    setStrange(true)
  }
  const goOn = {
    touchscreen: () => navigate(`/onboarding/sync/${modelId}`),
    notSetUp: () => onChangeUseCase(OnboardingUseCase.setupDevice),
    alreadySetUp: () => {
      // These words may be others than those of the accounts that the wallet has.
      dispatch(doubtAllAddresses())
      onChangeUseCase(OnboardingUseCase.connectDevice)
    },
  }
  return (
    <MessagePage
      icon={isRisky ? ShieldCheck : TalisoDevices}
      appearance={isRisky ? 'warning' : 'base'}
      title={texts.title}
      description={texts.description}
    >
      <div className="flex gap-8">
        {isRisky && (
          <ActionButton appearance="gray" onClick={warn}>
            {t(`${root}.no`)}
          </ActionButton>
        )}
        <ActionButton onClick={goOn[surprise]}>{texts.retryLabel}</ActionButton>
      </div>
    </MessagePage>
  )
}
