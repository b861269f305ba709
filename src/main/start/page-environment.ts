import { listEnvNames } from '#core/env/env.ts'

/** What the page may see of the environment. The rest may hold secrets of other programs. */
export function pageEnvironment(
  environment: Record<string, string | undefined>,
): Record<string, string> {
  return Object.fromEntries(
    listEnvNames().flatMap(name => {
      const value = environment[name]
      return value === undefined ? [] : [[name, value]]
    }),
  )
}
