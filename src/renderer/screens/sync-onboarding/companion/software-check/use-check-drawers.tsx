import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DeviceLanguageInstallStep } from '../../steps/device-language-install-step.tsx'
import { AllowSecureChannelDrawer } from '../../steps/software-check/allow-secure-channel-drawer.tsx'
import { DeviceNotGenuineDrawer } from '../../steps/software-check/device-not-genuine-drawer.tsx'
import { GenuineCheckErrorDrawer } from '../../steps/software-check/genuine-check-error-drawer.tsx'
import { SoftwareCheckExitWarningDrawer } from '../../steps/software-check/software-check-exit-warning-drawer.tsx'
import type { SoftwareCheck, SoftwareCheckPhase } from './use-software-check.ts'

type View = 'exit' | 'allow' | 'counterfeit' | 'error' | 'language'

/** What the check asks and tells lies over the companion. Gives what asks before it is stopped. */
export function useCheckDrawers(
  { phase, isRunning, restart, goOn }: SoftwareCheck,
  deviceModelId: DeviceModelId,
): () => void {
  const navigate = useNavigate()
  const currentLanguage = useAppSelector(languageSelector)
  const [isLeaving, setLeaving] = useState(false)
  // What the check has found in the meantime counts more than the question.
  if (isLeaving && !isRunning) setLeaving(false)
  const view = isLeaving ? 'exit' : findView(phase)

  function leave() {
    setDrawer()
    void navigate('/')
  }
  const open: Record<View, () => void> = {
    exit: () => {
      const onClose = () => setLeaving(false)
      setDrawer(
        SoftwareCheckExitWarningDrawer,
        { deviceModelId, onClose, onClickExit: leave },
        { onRequestClose: onClose },
      )
    },
    allow: () => setDrawer(AllowSecureChannelDrawer, { deviceModelId }),
    counterfeit: () =>
      setDrawer(DeviceNotGenuineDrawer, {
        productName: getDeviceModel(deviceModelId).productName,
      }),
    error: () =>
      phase.name === 'failed' &&
      setDrawer(GenuineCheckErrorDrawer, { error: phase.error, onClickRetry: restart }),
    language: () =>
      setDrawer(
        DeviceLanguageInstallStep,
        {
          currentLanguage,
          analyticsContext: 'Companion',
          deviceModelInfo: { modelId: deviceModelId },
          onClose: goOn,
          onSuccess: () => {},
          onError: () => {},
        },
        { onRequestClose: goOn },
      ),
  }
  const show = useEffectEvent((view: View) => open[view]())
  useEffect(() => {
    if (!view) return
    show(view)
    return () => setDrawer()
  }, [view])

  return () => setLeaving(true)
}

function findView(phase: SoftwareCheckPhase): View | undefined {
  if (phase.name === 'checking') return phase.isAllowRequested ? 'allow' : undefined
  if (phase.name === 'language') return 'language'
  if (phase.name !== 'failed') return undefined
  return isErrorNamed(phase.error, 'CounterfeitDevice') ? 'counterfeit' : 'error'
}
