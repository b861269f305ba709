import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { walletSyncUpdate } from '#core/wallet-state/synced-data.ts'
import {
  CloudSyncDataDeleted,
  CloudSyncInvalidPayload,
  type CloudSyncSDK,
  CloudSyncUnreadablePayload,
} from '#packages/wallet-sync/cloud-sync/cloud-sync-sdk.ts'
import type {
  AnyTrustchainSDK,
  TrustchainLifecycle,
} from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { MemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import {
  type Trustchain,
  TrustchainOutdated,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import type { WalletSyncModules } from './modules/wallet-sync-modules.ts'
import {
  latestDistantStateSelector,
  latestDistantVersionSelector,
  selectLocalState,
  type WalletSyncStore,
} from './store/local-state.ts'

export type SyncPass = {
  store: WalletSyncStore
  modules: WalletSyncModules
  cloudSync: CloudSyncSDK
  trustchainSdk: AnyTrustchainSDK
  trustchain: Trustchain
  memberCredentials: MemberCredentials
  /** The others have moved on to a new key: to be kept before it is used. */
  onTrustchainRestored(trustchain: Trustchain): Promise<void> | void
}

/** Others were faster each time, or the service stores nothing. */
const WalletSyncUploadNotTaken = defineError('WalletSyncUploadNotTaken')

/** How often others may be faster within one pass. */
const ATTEMPTS = 5

/** Brings this installation and the shared data to the same state. One pass at a time. */
export async function syncWallet(pass: SyncPass): Promise<void> {
  try {
    await pullAndPush(pass)
  } catch (error) {
    // Data that cannot be read may be the first sign of a new key.
    const mayBeBehind = isErrorNamed(
      error,
      TrustchainOutdated.name,
      CloudSyncUnreadablePayload.name,
    )
    if (!mayBeBehind) throw error
    const { trustchainSdk, memberCredentials } = pass
    const trustchain = await trustchainSdk.restoreTrustchain(pass.trustchain, memberCredentials)
    await pass.onTrustchainRestored(trustchain)
    await pullAndPush({ ...pass, trustchain }, [CloudSyncUnreadablePayload.name])
  }
}

/** `replaced` names what may be wrong with a payload that is written over. */
async function pullAndPush(pass: SyncPass, replaced: string[] = []): Promise<void> {
  const { store, modules, cloudSync, trustchain, memberCredentials } = pass
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    await cloudSync
      .pull(trustchain, memberCredentials)
      .catch(error => takeOver(error, store, [CloudSyncInvalidPayload.name, ...replaced]))
    const { hasChanges, nextState } = diffWithCloud(modules, store)
    if (!hasChanges) return
    await cloudSync.push(trustchain, memberCredentials, nextState)
  }
  if (diffWithCloud(modules, store).hasChanges) throw new WalletSyncUploadNotTaken()
}

/**
 * A payload under an old key is not read with that key, which removed members know too. Each member
 * has its own entries and writes them above it, so that nothing is lost.
 */
function takeOver(error: unknown, { dispatch }: WalletSyncStore, replaced: string[]): void {
  if (isErrorNamed(error, CloudSyncDataDeleted.name)) return
  const version = isErrorNamed(error, ...replaced) && (error as { version?: number }).version
  if (!version) throw error
  dispatch(walletSyncUpdate({ data: null, version }))
}

function diffWithCloud(modules: WalletSyncModules, { getState }: WalletSyncStore) {
  const state = getState()
  return modules.diffLocalToDistant(selectLocalState(state), latestDistantStateSelector(state))
}

type RotationOptions = {
  store: WalletSyncStore
  /** They may be made anew between two rotations. */
  getModules(): WalletSyncModules
  getCloudSync(): CloudSyncSDK
  /** How `cloudSync` hands over what it finds. */
  saveNewUpdate: ConstructorParameters<typeof CloudSyncSDK>[0]['saveNewUpdate']
}

/** Moves the shared data to the new key when a member is removed. */
export function createRotationLifecycle({
  store,
  getModules,
  getCloudSync,
  saveNewUpdate,
}: RotationOptions): TrustchainLifecycle {
  return {
    async onTrustchainRotation(sdk, oldTrustchain, memberCredentials) {
      const oldJwt = await sdk.withAuth(
        oldTrustchain,
        memberCredentials,
        async jwt => jwt,
        'refresh',
      )
      return async newTrustchain => {
        const { api, cipher, slug } = getCloudSync()
        // The old stream is closed by now: nobody writes under the old key any more.
        const found = await api.fetchData(oldJwt, slug, 0, oldTrustchain)
        if (found.status === 'out-of-sync') {
          const data = await cipher.decrypt(oldTrustchain, found.payload).catch(() => null)
          // Otherwise it is from before an earlier rotation, and every member has its own entries.
          if (data) await saveNewUpdate({ type: 'new-data', data, version: found.version })
        }
        await api.deleteData(oldJwt, slug, oldTrustchain)
        const { nextState: data } = diffWithCloud(getModules(), store)
        const stored = latestDistantVersionSelector(store.getState())
        const version = found.status === 'out-of-sync' ? found.version : Math.max(1, stored)
        const payload = await cipher.encrypt(newTrustchain, data)
        const { status } = await sdk.withAuth(
          newTrustchain,
          memberCredentials,
          jwt => api.uploadData(jwt, slug, version, payload, newTrustchain),
          'refresh',
        )
        if (status === 'updated') await saveNewUpdate({ type: 'pushed-data', data, version })
      }
    },
  }
}
