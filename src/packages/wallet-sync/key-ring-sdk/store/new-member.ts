import { createMemberCredentials } from './member-credentials.ts'
import { memberCredentialsSchema } from './member-credentials-schema.ts'
import {
  beginAsNewMember,
  restoreTrustchainStore,
  type TrustchainStore,
} from './trustchain.slice.ts'

/** Whoever leaves comes back as another member. */
export const resetTrustchainStore = () => beginAsNewMember(createMemberCredentials())

/** Without usable credentials the stored key ring is of no use either. */
export function importTrustchainStoreState(stored: TrustchainStore | undefined) {
  const isUsable = memberCredentialsSchema.safeParse(stored?.memberCredentials).success
  return restoreTrustchainStore(
    stored && isUsable
      ? stored
      : { trustchain: null, memberCredentials: createMemberCredentials() },
  )
}
