import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink } from '#design/norva/icons/icon-set.tsx'
import { ErrorBody } from '#design/older/alerts/error-body.tsx'
import { getManagerAppName } from '#design/older/alerts/error-display.tsx'
import { ErrorKindIcon } from '#design/older/alerts/error-kind-icon.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import {
  DEVICE_SETUP,
  FIRMWARE_UPDATE,
  getManagerPath,
} from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import type { ErrorScreenProps } from './error-screen-props.ts'
import { ExportLogsLink } from './export-logs-link.tsx'

/** Any other error: what it means, and the way out that it has. */
export function GenericErrorView(props: ErrorScreenProps) {
  const { error, onRetry, withExportLogs, list, supportLink, warning, Icon, iconColor } = props
  const { t, i18n } = useTranslation()
  // The text for errors that nobody foresaw asks for the logs.
  const isUnforeseen = !i18n.exists(`errors.${error.name}.title`)
  const wayOut = findWayOut(props)
  const leave = useWayTo(wayOut?.path)
  return (
    <ErrorBody
      top={Icon ? undefined : <ErrorKindIcon error={error} />}
      Icon={Icon}
      iconColor={iconColor ?? (warning ? 'warning.c70' : 'neutral.c100')}
      title={<LocalizedErrorText error={error} noLink />}
      description={<LocalizedErrorText error={error} field="description" />}
      list={list}
      buttons={
        <>
          {((withExportLogs && !needsNoSupport.test(error.name)) || isUnforeseen) && (
            <ExportLogsLink />
          )}
          {supportLink && (
            <ActionButton
              size="sm"
              appearance="gray"
              icon={ExternalLink}
              onClick={() => openURL(supportLink)}
            >
              {t('DeviceAction.getHelp')}
            </ActionButton>
          )}
          {onRetry && (
            <ActionButton
              size="sm"
              appearance={leave ? 'gray' : 'base'}
              onClick={() => {
                tryPausedServices()
                onRetry()
              }}
            >
              {t('common.retry')}
            </ActionButton>
          )}
          {wayOut && leave && (
            <ActionButton size="sm" onClick={() => leave()}>
              {t(wayOut.textKey)}
            </ActionButton>
          )}
        </>
      }
    />
  )
}

/** The user said no, lacks something, or has only to wait. */
const needsNoSupport =
  /^(UserRefused|NotEnough|AlreadyDone$|PreviousTransactionPending$|TokenNotAcceptedYet$|SwapOfferExpired$)|NotEnoughFunds$/

const outdated = ['LatestFirmwareVersionRequired', 'FirmwareOrAppUpdateRequired']

type WayOut = { textKey: string; path: string }

/** Where the user can mend what went wrong. */
function findWayOut(props: ErrorScreenProps): WayOut | undefined {
  const { error, managerAppName = getManagerAppName(error), requireFirmwareUpdate } = props
  if (managerAppName) {
    return { textKey: 'DeviceAction.openManager', path: getManagerPath([managerAppName]) }
  }
  if (requireFirmwareUpdate || isErrorNamed(error, ...outdated)) {
    return { textKey: 'DeviceAction.updateDevice', path: FIRMWARE_UPDATE }
  }
  if (isErrorNamed(error, 'DeviceNotOnboarded')) {
    return { textKey: 'DeviceAction.setUpDevice', path: DEVICE_SETUP }
  }
}
