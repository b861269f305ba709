import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { isKitError } from '#device/commands/command-errors.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import type { DeviceConnectionResult } from '#device/intents/connect-device.ts'
import { getTransportLabel, useReportedButtons } from './executor-analytics.tsx'

type Close = { onClose(): void }
type Retry = Close & { device: DeviceConnectionResult['connectedDevice']; onRetry(): void }

export function DeviceDisconnectedComponent(props: Retry) {
  const { t } = useTranslation()
  return (
    <FailureScreen
      {...props}
      category="Device Action - Disconnected"
      title={t('deviceIntentExecutor.errors.connectionError.title')}
      description={t('deviceIntentExecutor.errors.connectionError.description')}
    />
  )
}

export function IntentErrorComponent({ error, ...props }: Retry & { error: unknown }) {
  const { t } = useTranslation()
  const named = toNamedError(error)
  const [title, description] = [useErrorText(named), useErrorText(named, 'description')]
  return (
    <FailureScreen
      {...props}
      category="Device Action - Unknown Intent Error"
      title={named ? title : t('deviceIntentExecutor.errors.intentError.title')}
      description={named ? description : t('deviceIntentExecutor.errors.intentError.description')}
    />
  )
}

export function InvalidOperationComponent({ onClose }: Close) {
  const { t } = useTranslation()
  return (
    <FailureScreen
      onClose={onClose}
      category="Device Action - Invalid State"
      title={t('deviceIntentExecutor.errors.invalidOperation.title')}
      description={t('deviceIntentExecutor.errors.invalidOperation.description')}
    />
  )
}

/** As screens translate it; nothing when somebody threw a mere text. */
export function toNamedError(thrown: unknown): Error | undefined {
  const isNamed = thrown instanceof Error || isKitError(thrown)
  return isNamed ? toError(toWalletError(thrown)) : undefined
}

type Props = Close & Partial<Retry> & { category: string; title: string; description: string }

function FailureScreen({ category, title, description, device, onRetry, onClose }: Props) {
  const { t } = useTranslation()
  const properties = device && {
    modelId: device.modelId,
    transport: getTransportLabel(device.type === 'USB'),
  }
  const press = useReportedButtons(properties)
  const close = { label: t('common.close'), onPress: press('Close', onClose) }
  const retry = onRetry && { label: t('common.retry'), onPress: press('Retry', onRetry) }
  return (
    <>
      <TrackPage category={category} {...properties} />
      <StatusContent
        preset="error"
        size="hug"
        title={title}
        description={description}
        primaryCta={retry ?? close}
        secondaryCta={retry && close}
      />
    </>
  )
}
