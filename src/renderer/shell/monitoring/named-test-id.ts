import { getRunningMonitoring } from './running-monitoring.ts'

/**
 * A test id with the name of what the element shows. The monitoring describes what was clicked by its test
 * id: while it runs, the name stays out.
 */
export function namedTestId(prefix: string, name: string): string {
  return getRunningMonitoring() ? prefix : `${prefix}-${name}`
}
