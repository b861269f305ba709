import { z } from 'zod'

const schema = z.object({
  enabled: z.boolean(),
  copy: z.record(z.string(), z.string()),
  trackingConfiguration: z.record(z.string(), z.string()).optional(),
})

/** A test of other English texts: the texts by translation key. */
export type RemoteCopyConfig = z.infer<typeof schema>
export type CopyConfigs = Record<string, RemoteCopyConfig>

const KEY_PREFIX = 'feature_copy_'

const listeners = new Set<(configs: CopyConfigs) => void>()
let remote: CopyConfigs = {}
let overrides: CopyConfigs = {}
let effective: CopyConfigs = {}
/** As it was told last: developers also see which tests are overridden. */
let told = '[{},[]]'

export function parseRemoteCopyEntry(value: unknown): RemoteCopyConfig | null {
  const { data } = schema.safeParse(value)
  if (!data) return null
  const { trackingConfiguration = {}, ...entry } = data
  return Object.keys(trackingConfiguration).length ? { ...entry, trackingConfiguration } : entry
}

/** Takes the values of the remote configuration; only keys of copy tests matter. */
export function setRemoteCopyValues(values: Record<string, unknown>): void {
  remote = {}
  for (const [key, value] of Object.entries(values)) {
    const entry = key.startsWith(KEY_PREFIX) && parseRemoteCopyEntry(value)
    if (entry) remote[nameOf(key)] = entry
  }
  recompute()
}

export function getCopyConfigs(): CopyConfigs {
  return effective
}

/** The texts that take the place of the built-in English ones. */
export function getTestedTexts(): Record<string, string> {
  const enabled = Object.values(effective).filter(config => config.enabled)
  const texts: Record<string, string> = Object.assign({}, ...enabled.map(config => config.copy))
  return Object.fromEntries(Object.entries(texts).filter(([key]) => !isWarning(key)))
}

/**
 * What keeps users from harm, by the keys that such texts have. Whoever gets hold of the remote
 * configuration must not talk them out of it.
 */
const warnings = [
  /warning|disclaimer|security|safety|counterfeit|genuine|phrase|seed|consent|askedBy|memo/i,
  /errors\.|verifyAddress|compareKey|NETWORK_SELECTION|pinHelp|whereToHide|sanctioned/,
  /^(currentAddress|damagedData|DeviceAction|password|sign|TransactionConfirm|walletSync)\./,
  /^(newSendFlow\.(recentHistory|sign)|onboarding\.surprise)\./,
]
const isWarning = (key: string) => warnings.some(pattern => pattern.test(key))

export function setCopyOverride(name: string, config?: RemoteCopyConfig): CopyConfigs {
  const { [name]: _previous, ...others } = overrides
  overrides = config ? { ...others, [name]: config } : others
  recompute()
  return effective
}

export function hasCopyOverride(name: string): boolean {
  return Object.hasOwn(overrides, name)
}

export function hasAnyCopyOverride(): boolean {
  return Object.keys(overrides).length > 0
}

export function clearCopyOverrides(): void {
  overrides = {}
  recompute()
}

export function subscribeCopyConfigs(listener: (configs: CopyConfigs) => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function recompute(): void {
  const next = { ...remote, ...overrides }
  const news = JSON.stringify([next, Object.keys(overrides)])
  if (news === told) return
  told = news
  effective = next
  for (const listener of listeners) listener(effective)
}

/** feature_copy_swap_button is the test swapButton. */
function nameOf(key: string): string {
  return key.slice(KEY_PREFIX.length).replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
}
