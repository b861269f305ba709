import { setElementsWatched } from '#core/observability/named-test-id.ts'
import type { MonitoringService } from './monitoring-service.ts'

let running: MonitoringService | undefined

/** Undefined until the user has agreed and the monitoring has started. */
export function getRunningMonitoring(): MonitoringService | undefined {
  return running
}

export function setRunningMonitoring(service: MonitoringService | undefined): void {
  running = service
  setElementsWatched(service !== undefined)
}
