import type { Observable } from 'rxjs'
import { defineError } from '#core/errors/typed-error.ts'
import type { AnyTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { MemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { type CloudSyncApi, cloudSyncApi } from './cloud-sync-api.ts'
import { type CloudSyncCipher, createCloudSyncCipher } from './cloud-sync-cipher.ts'

export type CloudSyncUpdateEvent =
  | { type: 'new-data'; data: object; version: number }
  | { type: 'pushed-data'; data: object; version: number }
  | { type: 'deleted-data' }

export type CloudSyncSettings = {
  apiBaseUrl: string
  /** Names the application's data; the wallet's is "kova". */
  slug: string
  trustchainSdk: AnyTrustchainSDK
  /** Of the data last seen here; nothing or 0 for none. */
  getCurrentVersion(): number | undefined
  saveNewUpdate(event: CloudSyncUpdateEvent): Promise<void>
}

/** `version` is that of the payload, when it came from the service. */
export const CloudSyncInvalidPayload = defineError<{ version: number }>('CloudSyncInvalidPayload')
/** The payload is not encrypted with the current key, or damaged. */
export const CloudSyncUnreadablePayload = defineError<{ version: number }>(
  'CloudSyncUnreadablePayload',
)
export const CloudSyncDataDeleted = defineError('CloudSyncDataDeleted')

type Operation<Result> = (
  trustchain: Trustchain,
  memberCredentials: MemberCredentials,
) => Promise<Result>

/** Moves the application's data object to the other installations and back. It stores nothing. */
export class CloudSyncSDK {
  readonly slug: string
  readonly api: CloudSyncApi
  readonly cipher: CloudSyncCipher
  private readonly trustchainSdk: AnyTrustchainSDK
  private readonly getVersion: () => number
  private readonly saveNewUpdate: CloudSyncSettings['saveNewUpdate']
  private lock: string | null = null
  /** The stream whose data has been seen since the start or the last `pullAllNext`. */
  private seenStream: string | undefined

  constructor(settings: CloudSyncSettings) {
    this.slug = settings.slug
    this.trustchainSdk = settings.trustchainSdk
    this.getVersion = () => settings.getCurrentVersion() ?? 0
    this.saveNewUpdate = settings.saveNewUpdate
    this.cipher = createCloudSyncCipher(settings.trustchainSdk)
    this.api = cloudSyncApi(settings.apiBaseUrl)
  }

  push(trustchain: Trustchain, memberCredentials: MemberCredentials, data: object): Promise<void> {
    return this.decorateMethod('push', async () => {
      if (!isObject(data)) throw invalidPayload('push')
      const payload = await this.cipher.encrypt(trustchain, data)
      const version = this.getVersion() + 1
      const { status } = await this.trustchainSdk.withAuth(trustchain, memberCredentials, jwt =>
        this.api.uploadData(jwt, this.slug, version, payload, trustchain),
      )
      if (status === 'updated') await this.saveNewUpdate({ type: 'pushed-data', version, data })
    })(trustchain, memberCredentials)
  }

  pull: Operation<void> = this.decorateMethod('pull', async (trustchain, memberCredentials) => {
    const stream = `${trustchain.rootId} ${trustchain.applicationPath}`
    // Another payload may carry the known number: one that a rotation or a lying service put there.
    const known = this.seenStream === stream ? this.getVersion() : 0
    const response = await this.trustchainSdk.withAuth(trustchain, memberCredentials, jwt =>
      this.api.fetchData(jwt, this.slug, known, trustchain),
    )
    if (response.status === 'no-data' && this.getVersion()) {
      await this.saveNewUpdate({ type: 'deleted-data' })
      throw new CloudSyncDataDeleted()
    }
    if (response.status === 'out-of-sync') {
      const { version, payload } = response
      const data = await this.read(trustchain, payload, version)
      await this.saveNewUpdate({ type: 'new-data', data, version })
    }
    this.seenStream = stream
  })

  destroy: Operation<void> = this.decorateMethod(
    'destroy',
    async (trustchain, memberCredentials) => {
      await this.trustchainSdk.withAuth(trustchain, memberCredentials, jwt =>
        this.api.deleteData(jwt, this.slug, trustchain),
      )
      await this.saveNewUpdate({ type: 'deleted-data' })
    },
  )

  /** The next pull reads the payload whatever its version, as the first one after a start does. */
  pullAllNext(): void {
    this.seenStream = undefined
  }

  listenNotifications(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Observable<number> {
    const getFreshJwt = () =>
      this.trustchainSdk.withAuth(trustchain, memberCredentials, async jwt => jwt, 'refresh')
    return this.api.listenNotifications(getFreshJwt, this.slug)
  }

  /** One operation at a time: another one is refused. */
  decorateMethod<Result>(name: string, operation: Operation<Result>): Operation<Result> {
    return async (trustchain, memberCredentials) => {
      if (this.lock) throw new Error(`CloudSyncSDK locked (${this.lock})`)
      this.lock = name
      try {
        return await operation(trustchain, memberCredentials)
      } finally {
        this.lock = null
      }
    }
  }

  private async read(trustchain: Trustchain, payload: string, version: number): Promise<object> {
    const data = await this.cipher.decrypt(trustchain, payload).catch(cause => {
      throw new CloudSyncUnreadablePayload(undefined, { version }, { cause })
    })
    if (isObject(data)) return data
    throw invalidPayload('pull', version)
  }
}

function isObject(data: unknown): data is object {
  return typeof data === 'object' && data !== null && !Array.isArray(data)
}

function invalidPayload(operation: 'push' | 'pull', version?: number): Error {
  const message = `CloudSyncSDK ${operation}: payload must be an object`
  return new CloudSyncInvalidPayload(message, version ? { version } : undefined)
}
