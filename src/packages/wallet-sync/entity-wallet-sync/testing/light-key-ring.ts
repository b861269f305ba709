import {
  decryptUserData,
  encryptUserData,
} from '#packages/wallet-sync/key-ring-protocol/user-data.ts'
import { runWithJwt } from '#packages/wallet-sync/key-ring-sdk/auth/run-with-jwt.ts'
import type { JWT } from '#packages/wallet-sync/key-ring-sdk/auth/trustchain-api.ts'
import type {
  AnyTrustchainSDK,
  TrustchainLifecycle,
} from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { MemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import {
  type Trustchain,
  TrustchainOutdated,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'

/** A key ring without signatures, for lives by the hundred. It changes keys as the real one does. */
export class LightKeyRing {
  private newest = 0
  private readonly closed = new Set<string>()

  isClosed = (_rootId: string, path: string) => this.closed.has(path)

  /** `reach` fails when the service cannot be reached. */
  connect(reach: () => void, lifecycle: TrustchainLifecycle): AnyTrustchainSDK {
    let jwt: JWT | undefined
    const visit = async <Result>(work: () => Result): Promise<Result> => {
      await null
      reach()
      const result = work()
      reach()
      return result
    }
    const logIn = () =>
      visit(() => {
        const { rootId, applicationPath } = describe(this.newest)
        return { accessToken: '', permissions: { [rootId]: { [applicationPath]: {} } } }
      })
    const withAuth: AnyTrustchainSDK['withAuth'] = (trustchain, _, job, policy) => {
      const { rootId, applicationPath } = trustchain
      const check = (renewed: JWT) => {
        jwt = renewed
        if (!renewed.permissions[rootId]?.[applicationPath]) throw new TrustchainOutdated()
        return job(renewed)
      }
      return runWithJwt(async one => check(one), jwt, logIn, logIn, policy)
    }
    const closeAllBefore = (newest: number) => {
      for (let index = 0; index < newest; index++) this.closed.add(describe(index).applicationPath)
    }

    const sdk: AnyTrustchainSDK = {
      withAuth,
      initMemberCredentials: async () => ({ pubkey: '', privatekey: '' }),
      getOrCreateTrustchain: async () => ({ type: 'restored', trustchain: describe(this.newest) }),
      restoreTrustchain: async () => {
        jwt = await logIn()
        return visit(() => {
          closeAllBefore(this.newest)
          return describe(this.newest)
        })
      },
      getMembers: async () => [],
      addMember: async () => {},
      invalidateJwt() {
        jwt = undefined
      },
      destroyTrustchain: async () => {},
      destroyApplication: async () => ({ trustchainDestroyed: false }),
      encryptUserData: async (trustchain, data) => encryptUserData(keyOf(trustchain), data),
      decryptUserData: async (trustchain, data) => decryptUserData(keyOf(trustchain), data),
      removeMember: async (_, trustchain, memberCredentials: MemberCredentials) => {
        const afterRotation = await lifecycle.onTrustchainRotation(
          sdk,
          trustchain,
          memberCredentials,
        )
        const next = (await visit(() => this.newest)) + 1
        await visit(() => {
          if (this.newest >= next) throw new Error('The stream exists')
          this.newest = next
        })
        await visit(() => closeAllBefore(next))
        const rotated = describe(next)
        await afterRotation?.(rotated)
        return rotated
      },
    }
    return sdk
  }
}

function describe(index: number): Trustchain {
  const walletSyncEncryptionKey = (index + 1).toString(16).padStart(64, '0')
  return { rootId: 'light', walletSyncEncryptionKey, applicationPath: `m/0'/16'/${index}'` }
}

function keyOf({ walletSyncEncryptionKey }: Trustchain): Uint8Array {
  return Uint8Array.from(walletSyncEncryptionKey.match(/../g) ?? [], hex =>
    Number.parseInt(hex, 16),
  )
}
