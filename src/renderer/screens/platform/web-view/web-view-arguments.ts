import type { DomainCheckReport } from '#bridge-scripts/ipc-channels.ts'

/** Sites that an embedded app may open in its view. */
export function formatAllowedOriginsParam(origins: readonly string[] | 'unrestricted'): string {
  const value = origins === 'unrestricted' ? origins : encode(origins)
  return `talisoKovaAllowedOrigins=${value}`
}

/** What the main process adds to a report when the app leaves those sites. */
export function formatDomainCheckReportParam(report: Partial<DomainCheckReport>): string {
  return `talisoKovaDomainCheckReport=${encode(report)}`
}

function encode(value: unknown): string {
  return encodeURIComponent(JSON.stringify(value))
}
