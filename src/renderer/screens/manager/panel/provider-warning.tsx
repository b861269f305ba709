import { useTranslation } from '#core/display/use-translation.ts'
import { useEnv } from '#core/env/use-env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

const DEFAULT_PROVIDER = 1

/** Apps may come from elsewhere than usual. */
export function ProviderWarning() {
  const { t } = useTranslation()
  const forcedProvider = useEnv('FORCE_PROVIDER')
  const isDevMode = useEnv('MANAGER_DEV_MODE')
  const openSettings = useWayTo('/settings/experimental')
  const isForced = forcedProvider !== DEFAULT_PROVIDER
  if (!isForced && !isDevMode) return null

  const kind = isForced && isDevMode ? 'providerDevMode' : isForced ? 'provider' : 'devMode'
  return (
    <Banner
      appearance="warning"
      title={t(`settings.experimental.${kind}`, { forcedProvider })}
      primaryAction={
        openSettings && (
          <ActionButton size="sm" appearance="transparent" onClick={openSettings}>
            {t('settings.experimental.providerCTA')}
          </ActionButton>
        )
      }
    />
  )
}
