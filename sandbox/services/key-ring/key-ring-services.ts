import type { SandboxService } from '../../service.ts'
import { createCloudDataService } from './cloud-data-service.ts'
import { KeyRings } from './key-rings.ts'
import { createLogins } from './logins.ts'
import { createTrustchainService } from './trustchain-service.ts'

/** The services of encrypted sync. `getHost` is that of the trustchain service. */
export function createKeyRingServices(getHost: () => string): SandboxService[] {
  const keyRings = new KeyRings()
  const logins = createLogins(keyRings, getHost)
  return [createTrustchainService(keyRings, logins), createCloudDataService(logins)]
}
