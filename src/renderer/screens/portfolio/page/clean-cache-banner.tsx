import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { TopBanner } from '#design/older/banners/top-banner.tsx'
import { useSoftReset } from '#renderer/shell/persistence/resets.ts'
import { setCleanCacheBanner } from '#renderer/shell/store/settings/settings.slice.ts'
import { cleanCacheBannerSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What was stored by an older version must be fetched anew. */
export function CleanCacheBanner() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const softReset = useSoftReset()
  const isNeeded = useAppSelector(cleanCacheBannerSelector)
  const [isRunning, setRunning] = useState(false)
  if (!isNeeded && !isRunning) return null

  async function clean() {
    setRunning(true)
    // Before the reset, which ends with a new page: it would find the banner still wanted.
    dispatch(setCleanCacheBanner(false))
    try {
      await softReset()
    } catch (error) {
      appLogger.error('the cache could not be cleaned', error)
      dispatch(setCleanCacheBanner(true))
      setRunning(false)
    }
  }

  return (
    <TopBanner
      status="orange"
      bannerId="migrate"
      containerStyle={{ marginBottom: 0 }}
      content={{
        Icon: WarningIcon,
        message: t('banners.cleanCache.title'),
        right: isRunning ? (
          <LoadingSpinner size={16} />
        ) : (
          <ActionButton size="sm" onClick={() => void clean()}>
            {t('banners.cleanCache.cta')}
          </ActionButton>
        ),
      }}
    />
  )
}

const WarningIcon = () => <Warning size={20} />
