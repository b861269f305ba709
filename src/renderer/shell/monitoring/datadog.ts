import { datadogLogs, type LogsInitConfiguration } from '@datadog/browser-logs'
import { datadogRum } from '@datadog/browser-rum'
import { buildEndpointUrl, type ProxyFn } from '@datadog/js-core/transport'
import type { MonitoringOptions, MonitoringService } from './monitoring-service.ts'
import { scrubEvent, withoutDetails } from './scrub-event.ts'

/** An address that is answered without a request. */
const NOWHERE = 'data:,'

/** Starts the clients of the monitoring. Loaded only once the user agrees. */
export function startDatadog(options: MonitoringOptions): MonitoringService {
  const { settings, version, installationId, params } = options
  const { applicationId, proxy, ...deployment } = settings
  const site = settings.site as LogsInitConfiguration['site']
  const shared = {
    ...deployment,
    site,
    // What has gathered would still be sent as consent ends, and what failed before be tried again.
    proxy: (request: Parameters<ProxyFn>[0]) =>
      options.isAllowed() ? buildEndpointUrl({ ...request, proxy, site }) : NOWHERE,
    version,
    telemetrySampleRate: 0,
    trackingConsent: consentOf(options.isAllowed()),
    sessionPersistence: 'local-storage' as const,
    trackAnonymousUser: false,
    beforeSend(event: object) {
      scrubEvent(event)
      return options.isAllowed()
    },
  }
  datadogLogs.init({
    ...shared,
    sessionSampleRate: 100,
    forwardErrorsToLogs: false,
    forwardConsoleLogs: [],
    forwardReports: [],
  })
  datadogRum.init({
    ...shared,
    // The texts of an error's causes cannot be changed here, so it is reported anew without them.
    beforeSend(event, context) {
      const isSent = shared.beforeSend(event)
      if (event.type !== 'error' || !event.error.causes) return isSent
      if (isSent) datadogRum.addError(withoutDetails((context as { error: Error }).error))
      return false
    },
    applicationId,
    sessionSampleRate: params.sessionSamplingRate,
    // Whatever the flag says: the user was promised that addresses and balances stay here. However masked,
    // a recording shows how long an amount is, and the curve of the balance.
    sessionReplaySampleRate: 0,
    defaultPrivacyLevel: 'mask',
    enablePrivacyForActionName: true,
    traceSampleRate: params.traceSampleRate,
    allowedTracingUrls: params.allowedTracingUrls,
    profilingSampleRate: params.profilingSampleRate,
    trackUserInteractions: params.trackUserInteractions,
    trackResources: params.trackResources,
  })
  datadogRum.setUser({ id: installationId })
  const clients = [datadogLogs, datadogRum]
  return {
    log: (level, message, fields, error) => datadogLogs.logger.log(message, fields, level, error),
    setContext: facts => clients.forEach(client => void client.setGlobalContext(facts)),
    setConsent: isGiven =>
      clients.forEach(client => void client.setTrackingConsent(consentOf(isGiven))),
  }
}

function consentOf(isGiven: boolean): 'granted' | 'not-granted' {
  return isGiven ? 'granted' : 'not-granted'
}
