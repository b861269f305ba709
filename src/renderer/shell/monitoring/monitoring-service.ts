import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'

const settingsSchema = z.object({
  clientToken: z.string().min(1),
  applicationId: z.string().min(1),
  site: z.string().optional(),
  service: z.string().optional(),
  env: z.string().optional(),
  /** Takes the events in place of the site. */
  proxy: z.url().optional(),
})

/** How this deployment is known to the monitoring; undefined where it has none. */
export type MonitoringSettings = z.infer<typeof settingsSchema>

export function getMonitoringSettings(): MonitoringSettings | undefined {
  const { success, data } = settingsSchema.safeParse(getEnv('MONITORING_CLIENT'))
  return success ? data : undefined
}

export type MonitoringFields = Record<string, unknown>
export type InstallationFacts = Record<string, string | number | boolean>

export type MonitoringOptions = {
  settings: MonitoringSettings
  version: string
  /** Asked for each event: consent may end at any time. */
  isAllowed(): boolean
  /** Names the installation, not the person. */
  installationId: string
  params: {
    sessionSamplingRate?: number | undefined
    traceSampleRate?: number | undefined
    allowedTracingUrls?: string[] | undefined
    profilingSampleRate?: number | undefined
    trackUserInteractions?: boolean | undefined
    trackResources?: boolean | undefined
  }
}

/** All that the wallet asks of the monitoring. */
export type MonitoringService = {
  log(level: 'info' | 'error', message: string, fields: MonitoringFields, error?: Error): void
  /** Stands beside every later event. */
  setContext(facts: InstallationFacts): void
  /** Without consent the service stores nothing and sends nothing. */
  setConsent(isGiven: boolean): void
}

export type ConnectMonitoring = (options: MonitoringOptions) => Promise<MonitoringService>
