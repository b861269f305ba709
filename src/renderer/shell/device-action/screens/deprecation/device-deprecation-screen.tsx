import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import type { DeprecationScreen } from '#device/connect-app/deprecation.ts'

export type DeviceDeprecationScreenProps = {
  /** Empty when nobody knows it, as where an app asks for an exchange. */
  coinName: string
  /** End of support. */
  date: Date
  productName: string
  screenName: DeprecationScreen
  /** The device can no longer show what it signs in readable form. */
  displayClearSigningWarning?: boolean | undefined
  /** Without it the user cannot go on with this device. */
  onContinue?: (() => void) | undefined
  onUpgrade?: (() => void) | undefined
  onLearnMore?: (() => void) | undefined
}

/** An old device is about to lose a currency, or has lost it. */
export function DeviceDeprecationScreen(props: DeviceDeprecationScreenProps) {
  const { coinName, date, productName, screenName, displayClearSigningWarning } = props
  const { onContinue, onUpgrade, onLearnMore } = props
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  const values = {
    coinName,
    productName,
    date: date.toLocaleDateString(locale, { dateStyle: 'long' }),
  }
  const title = coinName ? 'title' : 'titleOfAll'
  const upgrade = onUpgrade && { label: t('deviceDeprecation.upgrade'), onPress: onUpgrade }
  const goOn = onContinue && { label: t('common.continue'), onPress: onContinue }
  return (
    <StatusContent
      preset="spot"
      size="hug"
      spotProps={{ icon: Warning, appearance: screenName === 'error' ? 'error' : 'warning' }}
      title={t(`deviceDeprecation.${screenName}.${title}`, values)}
      description={t(`deviceDeprecation.${screenName}.description`, values)}
      banner={
        displayClearSigningWarning && screenName !== 'clearSigning'
          ? { appearance: 'warning', title: t(`deviceDeprecation.clearSigning.${title}`, values) }
          : undefined
      }
      content={
        onLearnMore && (
          <ActionButton size="sm" appearance="no-background" onClick={() => onLearnMore()}>
            {t('common.learnMore')}
          </ActionButton>
        )
      }
      primaryCta={upgrade ?? goOn}
      secondaryCta={upgrade && goOn}
    />
  )
}
