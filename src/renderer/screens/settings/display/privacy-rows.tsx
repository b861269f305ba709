import { track } from '#core/analytics/track.ts'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { appLogger } from '#core/log/app-logger.ts'
import { refreshAnalyticsIdentity } from '#renderer/shell/analytics/start-analytics.ts'
import {
  setMevProtection,
  setShareAnalytics,
  setSharePersonalized,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import {
  analyticsConsentSelector,
  mevProtectionSelector,
  monitoringConsentSelector,
  personalizedRecommendationsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { SwitchRow } from '../rows/switch-row.tsx'

export function MevProtectionRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOn = useAppSelector(mevProtectionSelector)

  function change(isOn: boolean) {
    dispatch(setMevProtection(isOn))
    const toggleAction = isOn ? 'ON' : 'OFF'
    const event = { toggleAction, toggle: 'MEV', page: 'Page Settings General' }
    void track('toggle_clicked', event, { mandatory: true })
  }

  return (
    <>
      <Track onUpdate event={isOn ? 'mev_activated' : 'mev_disactivated'} />
      <SwitchRow
        id="setting-mevProtection"
        title={t('settings.display.mevProtection')}
        desc={t('settings.display.mevProtectionDesc')}
        externalUrl={useLocalizedWebsiteUrl(getPageUrl('mevProtection'))}
        linkText={t('settings.display.mevProtectionLearnMore')}
        isOn={isOn}
        onChange={change}
      />
    </>
  )
}

export function ReportErrorsRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <SwitchRow
      title={t('settings.profile.reportErrors')}
      desc={t('settings.profile.reportErrorsDesc')}
      isOn={useAppSelector(monitoringConsentSelector)}
      onChange={reportErrors => dispatch(updateSettings({ reportErrors }))}
    />
  )
}

/** Where the user was asked for both in one question, both can be changed here. */
export function AnalyticsRows() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isSplit = useFeature('zvkAnalyticsOptInPrompt').enabled
  const isSharing = useAppSelector(analyticsConsentSelector)
  const isPersonalized = useAppSelector(personalizedRecommendationsSelector)

  function change({ analytics = isSharing, personalized = isPersonalized }) {
    dispatch(setShareAnalytics(analytics))
    dispatch(setSharePersonalized(personalized))
    refreshAnalyticsIdentity().catch(error =>
      appLogger.warn('the analytics did not take the new choice', error),
    )
  }

  const isAllOn = isSharing && isPersonalized
  const report = (
    <Track mandatory onUpdate event={isAllOn ? 'AnalyticsEnabled' : 'AnalyticsDisabled'} />
  )
  if (!isSplit) {
    return (
      <>
        {report}
        <SwitchRow
          data-e2e="shareAnalytics_button"
          title={t('settings.profile.analytics')}
          desc={t('settings.profile.analyticsDesc')}
          isOn={isAllOn}
          onChange={isOn => change({ analytics: isOn, personalized: isOn })}
        />
      </>
    )
  }
  return (
    <>
      {report}
      <SwitchRow
        title={t('analyticsOptInPrompt.profileSettings.analytics')}
        desc={t('analyticsOptInPrompt.profileSettings.analyticsDesc')}
        isOn={isSharing}
        onChange={analytics => change({ analytics })}
      />
      <SwitchRow
        title={t('analyticsOptInPrompt.profileSettings.personalizedExp')}
        desc={t('analyticsOptInPrompt.profileSettings.personalizedExpDesc')}
        isOn={isPersonalized}
        onChange={personalized => change({ personalized })}
      />
    </>
  )
}
