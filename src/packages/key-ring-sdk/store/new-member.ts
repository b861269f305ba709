import { createMemberCredentials } from './member-credentials.ts'
import { memberCredentialsSchema } from './member-credentials-schema.ts'
import { restoreTrustchainStore, type TrustchainStore } from './trustchain.slice.ts'

const beginAnew = () =>
  restoreTrustchainStore({ trustchain: null, memberCredentials: createMemberCredentials() })

/** Whoever leaves comes back as another member. */
export const resetTrustchainStore = beginAnew

/** Without usable credentials the stored key ring is of no use either. */
export function importTrustchainStoreState(stored: TrustchainStore | undefined) {
  const isUsable = memberCredentialsSchema.safeParse(stored?.memberCredentials).success
  return stored && isUsable ? restoreTrustchainStore(stored) : beginAnew()
}
