import { setEnvValue } from '#core/env/env.ts'
import { setUpClient } from '#core/observability/set-up-client.ts'
import { operatingSystem } from '../system/process-facts.ts'

/** The main process's own copy of the core starts like the page's. */
export function setupCore(environment: Record<string, string | undefined>): void {
  for (const [name, value] of Object.entries(environment)) setEnvValue(name, value)
  setUpClient(operatingSystem())
}
