import { useTranslation } from '#core/display/use-translation.ts'
import { StatusContent, type StatusCta } from '#design/norva/status/status-content.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import type { EnsureAppReadyState } from '#device/intents/app-ready-state.ts'
import { useReportedButtons } from '../executor/executor-analytics.tsx'
import { toNamedError } from '../executor/failure-screens.tsx'
import type { EnsureAppReadyStateViewProps } from './ensure-app-ready-state-view.tsx'
import { useDeviceInitializerActions } from './use-device-initializer-actions.ts'

type StatusType =
  | 'OutdatedAppWarning'
  | 'UserRefusedOnDevice'
  | 'DeviceBusy'
  | 'UnsupportedFirmwareVersion'
  | 'UnsupportedApplication'
  | 'UnsupportedFeature'
  | 'WrongDeviceForAccount'
  | 'DeviceOutOfStorageSpace'
  | 'DeviceNotOnboarded'
  | 'InvalidProvider'
  | 'Error'

type Button = keyof typeof buttons

/** The text of each button, and its name in the analytics. */
const buttons = {
  close: ['common.close', 'Close'],
  retry: ['common.retry', 'Retry'],
  goOn: ['common.continue', 'Continue'],
  cancel: ['deviceIntentExecutor.initialization.cta.cancelOperation', 'Cancel Operation'],
  manageApps: ['deviceIntentExecutor.initialization.cta.openMyTaliso', 'Open My Device'],
  freeSpace: ['deviceIntentExecutor.initialization.cta.goToMyTaliso', 'Go To My Device'],
  update: ['deviceIntentExecutor.initialization.cta.updateTalisoOs', 'Update Firmware'],
  support: ['deviceIntentExecutor.initialization.cta.contactTalisoSupport', 'Contact Support'],
  setUp: ['deviceIntentExecutor.initialization.cta.setupDevice', 'Set Up Device'],
  settings: ['deviceIntentExecutor.initialization.cta.goToSettings', 'Go To Settings'],
} as const

/** Where the texts stand, and the buttons, the main one first. */
const statuses: Record<StatusType, [texts: string, ...Button[]]> = {
  OutdatedAppWarning: ['outdatedAppWarning', 'manageApps', 'goOn'],
  UserRefusedOnDevice: ['retryable.userRefused', 'close', 'retry'],
  DeviceBusy: ['retryable.deviceBusy', 'retry', 'cancel'],
  UnsupportedFirmwareVersion: ['blocking.unsupportedFirmwareVersion', 'update', 'cancel'],
  UnsupportedApplication: ['blocking.unsupportedApplication', 'support'],
  UnsupportedFeature: ['blocking.unsupportedFeature', 'support'],
  WrongDeviceForAccount: ['blocking.wrongDeviceForAccount', 'close', 'support'],
  DeviceOutOfStorageSpace: ['blocking.deviceOutOfStorageSpace', 'freeSpace'],
  DeviceNotOnboarded: ['blocking.deviceNotOnboarded', 'setUp'],
  InvalidProvider: ['blocking.invalidProvider', 'settings'],
  Error: ['', 'retry', 'support', 'close'],
}

type Props = Omit<EnsureAppReadyStateViewProps, 'state'> & {
  state: Extract<EnsureAppReadyState, { type: StatusType }>
}

/** Why the device is not ready, and the ways on. */
export function AppReadyStatus(props: Props) {
  const { state } = props
  const [, ...wanted] = statuses[state.type]
  const [primaryCta, secondaryCta] = useButtons(props, wanted)
  return (
    <StatusContent
      preset={state.type === 'InvalidProvider' || state.type === 'Error' ? 'error' : 'info'}
      size="hug"
      {...useTexts(props)}
      primaryCta={primaryCta}
      secondaryCta={secondaryCta}
    />
  )
}

function useTexts({ state, device }: Props) {
  const { t, i18n } = useTranslation()
  const error = state.type === 'Error' ? (toNamedError(state.error) ?? unknownError) : undefined
  const errorTitle = useErrorText(error)
  const errorDescription = useErrorText(error, 'description')
  if (error) return { title: errorTitle, description: errorDescription }

  const texts = `deviceIntentExecutor.initialization.${statuses[state.type][0]}`
  const values = { productName: device.productName, appName: findAppNames(state).join(', ') }
  const description = i18n.exists(`${texts}.description`) && t(`${texts}.description`, values)
  return {
    title: t(`${texts}.title`),
    description:
      state.type === 'DeviceOutOfStorageSpace' ? (
        <>
          <p>{description}</p>
          <p>{t(`${texts}.apps`, { appNames: values.appName })}</p>
        </>
      ) : (
        description
      ),
  }
}

const unknownError = new Error('Unknown error')

function useButtons({ state, device, onCancel }: Props, wanted: Button[]): StatusCta[] {
  const { t } = useTranslation()
  const press = useReportedButtons({ modelId: device.modelId })
  const ways = useDeviceInitializerActions(findAppNames(state))
  const acts: Record<Button, (() => void) | undefined> = {
    close: onCancel,
    cancel: onCancel,
    retry: 'retry' in state ? state.retry : undefined,
    goOn: 'onContinue' in state ? state.onContinue : undefined,
    manageApps: ways.openMyTaliso,
    freeSpace: ways.openMyTaliso,
    update: ways.openMyTalisoFirmwareUpdate,
    support: ways.openSupport,
    setUp: ways.openOnboarding,
    settings: ways.openExperimentalSettings,
  }
  const usable = wanted.filter(button => acts[button])
  return (usable.length > 0 ? usable : (['close'] as const)).map(button => {
    const [label, name] = buttons[button]
    return { label: t(label), onPress: press(name, () => acts[button]?.()) }
  })
}

function findAppNames(state: Props['state']): string[] {
  if (state.type === 'OutdatedAppWarning') return [state.appName]
  return state.type === 'DeviceOutOfStorageSpace' ? state.appNames : []
}
