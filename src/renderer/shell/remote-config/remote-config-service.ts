import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'

const projectSchema = z.object({
  apiKey: z.string(),
  authDomain: z.string(),
  projectId: z.string(),
  storageBucket: z.string(),
  messagingSenderId: z.string(),
  appId: z.string(),
})

/** The cloud project that this deployment reads; undefined where it has none. */
export function getRemoteConfigProjectSettings(): z.infer<typeof projectSchema> | undefined {
  const { success, data } = projectSchema.safeParse(getEnv('REMOTE_CONFIG_PROJECT'))
  return success ? data : undefined
}

export type RemoteValue = {
  /** "static" when nobody set the key. */
  getSource(): 'static' | 'default' | 'remote'
  asString(): string
  asNumber(): number
  asBoolean(): boolean
}

/** All that the wallet asks of the remote configuration. */
export type RemoteConfigService = {
  getValue(key: string): RemoteValue
  getAll(): Record<string, RemoteValue>
  /** Takes over what was fetched last, also by an earlier run. False when that changes nothing. */
  activate(): Promise<boolean>
  fetch(): Promise<void>
}
