import { setEnvValue } from '#core/env/env.ts'
import { getWindowBridge } from './window-bridge.ts'

/** Comes before everything that reads a variable. */
export function adoptEnvironment(): void {
  const { env } = getWindowBridge().bootstrap
  for (const [name, value] of Object.entries(env)) setEnvValue(name, value)
}
