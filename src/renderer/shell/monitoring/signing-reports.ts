import { getEnv } from '#core/env/env.ts'
import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'

/** The maker learns how people sign, while they share how they use the wallet. */
export function allowSigningReports(store: AppStore): void {
  ConsentGatedReporter.setTarget({
    hasConsent: () =>
      getEnv('SIGNING_REPORT_URL') !== '' && analyticsConsentSelector(store.getState()),
    async send(report) {
      const { sendSigningReport } = await import('#clear-signing/checks/signing-reports.ts')
      await sendSigningReport(report)
    },
  })
}
