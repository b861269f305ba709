import type { DomainCheckReport } from '#bridge-scripts/ipc-channels.ts'
import { getReportedOrigin } from '#core/browser/web-view-guard.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { log } from '#core/log/log.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { getRunningMonitoring } from '#renderer/shell/monitoring/running-monitoring.ts'

const MOST_REPORTS = 500

type Report = (report: DomainCheckReport) => unknown

const reportToLog = {
  violation: logOnce('violation'),
  goToUrl: logOnce('goToURL rejected, loading manifest.url'),
  loadUrl: logOnce('loadURL rejected'),
}
const reportToMonitoring = reportOnce(report => {
  const monitoring = getRunningMonitoring()
  monitoring?.log('info', 'kova_app_domain_check_violation', report)
  return monitoring !== undefined
})

/** Reports what the main process refuses, until the returned function is called. */
export function listenToDomainCheckViolations(): () => void {
  return getWindowBridge().webview.onDomainCheckViolation(report => {
    reportToLog.violation(report)
    reportToMonitoring(report)
  })
}

/** The address of an app that it was to open with. */
export const reportGoToUrlRejected = (manifestId: string, url: string): void =>
  reportToLog.goToUrl(describe(manifestId, url))

export const reportLoadUrlRejected = (manifestId: string, url: string): void =>
  reportToLog.loadUrl(describe(manifestId, url))

function describe(manifestId: string, url: string): DomainCheckReport {
  return {
    origin: getReportedOrigin(url),
    manifestId,
    appVersion: APP_VERSION,
    platform: 'desktop',
    frameType: 'main_frame',
    kind: 'navigation',
    outcome: 'blocked',
  }
}

function logOnce(message: string) {
  return reportOnce(report => log('kova-app/domain-check', message, report))
}

/** An app may try the same thing all day. A sink that answers false has not taken the report. */
function reportOnce(send: Report): (report: DomainCheckReport) => void {
  const sent = new Set<string>()
  return report => {
    const { manifestId, kind, outcome, frameType, origin } = report
    const key = [manifestId, kind, outcome, frameType, origin].join('|')
    if (sent.has(key) || sent.size >= MOST_REPORTS) return
    if (send(report) !== false) sent.add(key)
  }
}
