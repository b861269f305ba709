import { getEnv } from '#core/env/env.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { refreshAnalyticsIdentity } from '#renderer/shell/analytics/start-analytics.ts'
import { getEngagementSettings } from '#renderer/shell/content-cards/service/engagement-service.ts'
import { getMonitoringSettings } from '#renderer/shell/monitoring/monitoring-service.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  analyticsConsentRecordSelector,
  analyticsConsentSelector,
  analyticsOptInPromptAnsweredSelector,
  monitoringConsentSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { decideConsentRenewal, getCurrentPolicyVersion } from './consent-decision.ts'

export type AnalyticsOptInEntryPoint = 'onboarding' | 'portfolio'

/** The kinds of data that the user agrees to share, one by one. */
export type AnalyticsConsentCategory = 'AnalyticsData' | 'PersonalizationData'
export type ConsentChoices = Record<AnalyticsConsentCategory, boolean>

export const allOn: ConsentChoices = { AnalyticsData: true, PersonalizationData: true }
export const allOff: ConsentChoices = { AnalyticsData: false, PersonalizationData: false }

/** Where nobody would receive anything, there is nothing to ask. */
function hasServiceForConsent(): boolean {
  const hasAnalytics = getEnv('ANALYTICS_API_URL') && getEnv('ANALYTICS_WRITE_KEY')
  return Boolean(hasAnalytics || getMonitoringSettings() || getEngagementSettings())
}

export function isOptInPromptDue(
  state: RendererState,
  entryPoint: AnalyticsOptInEntryPoint,
): boolean {
  const isAnswered = analyticsOptInPromptAnsweredSelector(state)
  if (!hasServiceForConsent()) return false
  if (isFullScreenPrompt(state, entryPoint)) return !isAnswered
  const { enabled, params } = selectFeatureFlag(state, 'zvkAnalyticsOptInPrompt')
  const isListed = params?.entryPoints?.some(name => name.toLowerCase() === entryPoint)
  // Everyone who sets up a device is asked, also after an earlier answer.
  return enabled && Boolean(isListed) && (!isAnswered || entryPoint === 'onboarding')
}

/** At the end of the onboarding, a flag gives the question the whole window. */
export function isFullScreenPrompt(
  state: RendererState,
  entryPoint: AnalyticsOptInEntryPoint,
): boolean {
  return (
    entryPoint === 'onboarding' && selectFeatureFlag(state, 'zvwAnalyticsOptInScreenV2').enabled
  )
}

export type ConsentPhase = 'consentFresh' | 'consentReconfirm' | 'privacy'

/** What the consent dialog opens with; nothing when all is answered. */
export function findConsentPhase(state: RendererState): ConsentPhase | undefined {
  const flag = selectFeatureFlag(state, 'analyticsOptIn')
  if (!flag.enabled || !hasServiceForConsent()) return undefined
  const record = analyticsConsentRecordSelector(state)
  const { kind } = decideConsentRenewal(record, getCurrentPolicyVersion(flag))
  if (kind === 'none') return undefined
  if (kind === 'privacy') return 'privacy'
  // Who shares now is asked whether to go on.
  return analyticsConsentSelector(state) ? 'consentReconfirm' : 'consentFresh'
}

/**
 * Writes down the user's answer and the policy that it covers. Without choices they stay as they are.
 * Error reports are part of the analytics question; the settings have a switch of their own for them.
 */
export function recordConsent(choices?: ConsentChoices): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const flag = selectFeatureFlag(getState(), 'analyticsOptIn')
    const { currentPolicyVersion } = getCurrentPolicyVersion(flag)
    const { privacyPolicyVersion } = analyticsConsentRecordSelector(getState())
    // Who goes on sharing may have switched error reports off before.
    const mayReport = !analyticsConsentSelector(getState()) || monitoringConsentSelector(getState())
    dispatch(
      updateSettings({
        ...(choices && {
          shareAnalytics: choices.AnalyticsData,
          sharePersonalized: choices.PersonalizationData,
          reportErrors: choices.AnalyticsData && mayReport,
        }),
        analyticsConsentRecord: {
          consentDate: new Date().toISOString(),
          privacyPolicyVersion: currentPolicyVersion?.normalized ?? privacyPolicyVersion,
        },
        analyticsOptInPromptAnswered: true,
      }),
    )
    try {
      await refreshAnalyticsIdentity()
    } catch (error) {
      appLogger.critical(error, 'Failed to update analytics identify')
    }
  }
}
