import type { KeyOrigin } from '../../bytes/key-origin.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import type { AccountType } from './account-types.ts'

/** What the device has to be told of an account to sign for it. */
export type SigningAccount = KeyOrigin & { type: AccountType; xpub: string }

export async function askSigningAccount(
  device: PolicyTransportClient,
  path: number[],
  type: AccountType,
): Promise<SigningAccount> {
  const masterFingerprint = await device.getMasterFingerprint()
  return { type, masterFingerprint, path, xpub: await device.getExtendedPubkey(false, path) }
}
