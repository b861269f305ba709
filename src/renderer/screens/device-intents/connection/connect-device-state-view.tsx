import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import {
  type ConnectDeviceState,
  classifyConnectDeviceFailure,
  type KnownDevice,
} from '#device/intents/connect-device-state.ts'
import { DeviceActionLoadingScreen } from '#renderer/shell/device-action/screens/prompts/device-action-loading-screen.tsx'
import { DeviceAnimationPrompt, IntentLoadingState } from '../executor/device-prompts.tsx'
import { labelTransport, useReportedButtons } from '../executor/executor-analytics.tsx'
import { KnownDeviceList } from './known-device-list.tsx'

type Props = {
  state: ConnectDeviceState
  /** Buttons whose way does not exist are left out. */
  onConnectTalisoDevice?: (() => void) | undefined
  onBuyTalisoDevice?: (() => void) | undefined
}

export function ConnectDeviceStateView({ state, ...waysOut }: Props) {
  const { t } = useTranslation()
  switch (state.type) {
    case 'Loading':
    case 'Connected':
      return <DeviceActionLoadingScreen />
    case 'NoKnownDevice':
      return <NoKnownDevice {...waysOut} />
    case 'Discovering':
      return (
        <>
          <TrackPage category="Connect Device - Discovering" />
          <KnownDeviceList devices={state.devices} />
        </>
      )
    case 'WaitingForSelectedDevice':
      return <WaitingForDevice device={state.device} />
    case 'Connecting': {
      const { deviceModelId: modelId, transport } = state.device
      return (
        <>
          <TrackPage
            category="Connect Device - Connecting"
            modelId={modelId}
            transport={labelTransport(transport)}
          />
          <IntentLoadingState
            title={t('deviceIntentExecutor.connectDevice.states.connecting.title')}
          />
        </>
      )
    }
    case 'DiscoveryError':
    case 'ConnectionError':
    case 'UnknownError':
      return <ConnectionFailure state={state} />
    default:
      throw new Error(`Unhandled connect device state: ${JSON.stringify(state)}`)
  }
}

function NoKnownDevice({ onConnectTalisoDevice, onBuyTalisoDevice }: Omit<Props, 'state'>) {
  const { t } = useTranslation()
  const press = useReportedButtons()
  const texts = 'deviceIntentExecutor.connectDevice.states.noKnownDevice'
  const connect = onConnectTalisoDevice && {
    label: t(`${texts}.connectTalisoDevice`),
    onPress: press('Connect Device', onConnectTalisoDevice),
  }
  const buy = onBuyTalisoDevice && {
    label: t(`${texts}.noTalisoDevice`),
    onPress: press('Buy Device', onBuyTalisoDevice),
  }
  return (
    <>
      <TrackPage category="Connect Device - No Known Device" />
      <StatusContent
        preset="spot"
        size="hug"
        spotProps={{ icon: TalisoDevices, appearance: 'muted' }}
        title={t(`${texts}.title`)}
        description={t(`${texts}.description`)}
        primaryCta={connect}
        secondaryCta={buy}
      />
    </>
  )
}

function WaitingForDevice({ device: { deviceModelId, name } }: { device: KnownDevice }) {
  const { t } = useTranslation()
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <>
      <TrackPage category="Connect Device - Waiting For Device" modelId={deviceModelId} />
      <DeviceAnimationPrompt
        action="power-and-unlock"
        deviceModelId={deviceModelId}
        deviceName={name ?? productName}
        title={t('deviceIntentExecutor.connectDevice.states.waitingForSelectedDevice.title', {
          productName,
        })}
      />
    </>
  )
}

type Failure = Extract<
  ConnectDeviceState,
  { type: 'DiscoveryError' | 'ConnectionError' | 'UnknownError' }
>

const failures = {
  DiscoveryError: {
    category: 'Connect Device - Discovery Error',
    texts: 'deviceIntentExecutor.connectDevice.states.discoveryError.errors.unknown',
  },
  ConnectionError: {
    category: 'Connect Device - Connection Error',
    texts: 'deviceIntentExecutor.connectDevice.states.connectionError.errors.unknown',
  },
  UnknownError: {
    category: 'Connect Device - Unknown Error',
    texts: 'deviceIntentExecutor.errors.intentError',
  },
}

function ConnectionFailure({ state }: { state: Failure }) {
  const { t } = useTranslation()
  const { category, texts } = failures[state.type]
  const { failureType, countsAsFailure, ...properties } =
    classifyConnectDeviceFailure(state, labelTransport) ?? {}
  const press = useReportedButtons(properties)
  const retry = 'retry' in state ? state.retry : undefined
  return (
    <>
      <TrackPage category={category} {...properties} />
      <StatusContent
        preset="error"
        size="hug"
        title={t(`${texts}.title`)}
        description={t(`${texts}.description`)}
        banner={
          state.type === 'ConnectionError'
            ? { appearance: 'info', title: t(`${texts}.tip`) }
            : undefined
        }
        primaryCta={
          retry && { label: t(`${texts}.cta.retry`), onPress: press('Retry', () => retry()) }
        }
      />
    </>
  )
}
