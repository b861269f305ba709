import { serviceEnvs } from '#core/env/definitions/services.ts'
import { type EnvName, getEnv } from '#core/env/env.ts'

const names = Object.keys(serviceEnvs) as EnvName[]

/** Whether the wallet asks a service of its own, and no node or explorer of a chain. */
export const isOwnService = (url: string): boolean =>
  names.some(name => {
    const address = getEnv(name)
    return typeof address === 'string' && address !== '' && url.startsWith(address)
  })
