import { type EnvName, isEnvDefault, setEnvValue } from '#core/env/env.ts'

/** Edits one variable of the environment. */
export type ExperimentalFeature = {
  name: EnvName
  /** For developers: listed only while the variable was changed, as by the process environment. */
  shadow?: boolean
}

export const experimentalFeatures = [
  { name: 'MANAGER_DEV_MODE' },
  { name: 'FORCE_PROVIDER' },
  { name: 'SWAP_DISABLE_APPS_INSTALL', shadow: true },
  { name: 'EVM_FORCE_LEGACY_TRANSACTIONS', shadow: true },
  { name: 'DISABLE_TRANSACTION_BROADCAST', shadow: true },
  { name: 'SHOW_ETHEREUM_BRIDGE', shadow: true },
] as const satisfies ExperimentalFeature[]

/** At a start: what the user chose, where the process environment says nothing else. */
export function adoptExperimentalValues(chosen: Record<string, unknown>): void {
  for (const { name } of experimentalFeatures) {
    if (Object.hasOwn(chosen, name) && isEnvDefault(name)) setEnvValue(name, chosen[name])
  }
}
