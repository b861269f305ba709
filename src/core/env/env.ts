import { envDefinitions } from './env-definitions.ts'

type Definitions = typeof envDefinitions
export type EnvName = keyof Definitions
export type EnvValue<Name extends EnvName> = Definitions[Name]['default']
export type EnvChange = { name: EnvName; value: unknown; oldValue: unknown }

const values = new Map<EnvName, unknown>()
const listeners = new Set<(change: EnvChange) => void>()

export function getEnv<Name extends EnvName>(name: Name): EnvValue<Name> {
  if (!isEnvName(name)) throw new Error(`unknown environment variable: ${name}`)
  return values.has(name) ? (values.get(name) as EnvValue<Name>) : getEnvDefault(name)
}

export function setEnv<Name extends EnvName>(name: Name, value: EnvValue<Name>): void {
  const oldValue = getEnv(name)
  if (oldValue === value) return
  values.set(name, value)
  for (const listener of listeners) {
    try {
      listener({ name, value, oldValue })
    } catch (error) {
      console.error(error)
    }
  }
}

/** Takes outside text: gives false for an unknown name and for a value that its parser refuses. */
export function setEnvValue(name: string, raw: unknown): boolean {
  if (!isEnvName(name)) return false
  const value = envDefinitions[name].parser(raw)
  if (value === undefined) {
    console.warn(`Invalid ENV value for ${name}`)
    return false
  }
  setEnv(name, value as EnvValue<typeof name>)
  return true
}

/** False for a known name whose value its parser refuses. */
export function readsEnvValue(name: string, raw: unknown): boolean {
  return !isEnvName(name) || envDefinitions[name].parser(raw) !== undefined
}

export function getAllEnvs(): { [Name in EnvName]: EnvValue<Name> } {
  return Object.fromEntries(listEnvNames().map(name => [name, getEnv(name)])) as never
}

export function listEnvNames(): EnvName[] {
  return Object.keys(envDefinitions) as EnvName[]
}

export function getEnvDefault<Name extends EnvName>(name: Name): EnvValue<Name> {
  return envDefinitions[name].default as EnvValue<Name>
}

export function isEnvDefault(name: EnvName): boolean {
  return getEnv(name) === getEnvDefault(name)
}

export function subscribeEnvChanges(listener: (change: EnvChange) => void): {
  unsubscribe(): void
} {
  listeners.add(listener)
  return { unsubscribe: () => listeners.delete(listener) }
}

function isEnvName(name: string): name is EnvName {
  return Object.hasOwn(envDefinitions, name)
}
