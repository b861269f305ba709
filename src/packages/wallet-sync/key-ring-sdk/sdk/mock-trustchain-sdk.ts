import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import { Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import type { TrustchainDeviceCallbacks } from '../auth/hw-device-provider.ts'
import type { JWT } from '../auth/trustchain-api.ts'
import type { MemberCredentials } from '../store/member-credentials-schema.ts'
import {
  type Trustchain,
  TrustchainAlreadyInitialized,
  TrustchainEjected,
  TrustchainMembersChanged,
  type TrustchainResultType,
} from '../trustchain.ts'
import type {
  AnyTrustchainSDK,
  TrustchainLifecycle,
  TrustchainSDKContext,
} from './trustchain-sdk.ts'

const ROOT_ID = 'mock-root-id'
const PRIVATE_KEY_MARK = '0de0'.repeat(4)
const mockJwt: JWT = { accessToken: 'mock-access-token', permissions: {} }

type MockState = { index: number; members: TrustchainMember[] }

/** By root id. The mocks of one program share it. */
const trustchains = new Map<string, MockState>()
let count = 0

/** The same operations without network and device, for runs with `MOCK`. */
export class MockTrustchainSDK implements AnyTrustchainSDK {
  private readonly context: TrustchainSDKContext
  private readonly lifecycle: TrustchainLifecycle | undefined

  constructor(context: TrustchainSDKContext, lifecycle?: TrustchainLifecycle) {
    this.context = context
    this.lifecycle = lifecycle
  }

  async withAuth<Result>(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    job: (jwt: JWT) => Promise<Result>,
  ): Promise<Result> {
    checkMocked(trustchain, memberCredentials)
    return job(mockJwt)
  }

  async initMemberCredentials(): Promise<MemberCredentials> {
    const number = (++count).toString(16)
    return {
      pubkey: `02${number.padStart(64, '0')}`,
      privatekey: PRIVATE_KEY_MARK + number.padStart(64 - PRIVATE_KEY_MARK.length, '0'),
    }
  }

  async getOrCreateTrustchain(
    _deviceId: string,
    memberCredentials: MemberCredentials,
    callbacks?: TrustchainDeviceCallbacks,
    _topic?: Uint8Array,
    currentTrustchain?: Trustchain | null,
  ): Promise<{ type: TrustchainResultType; trustchain: Trustchain }> {
    checkMocked(undefined, memberCredentials)
    callbacks?.onStartRequestUserInteraction?.()
    callbacks?.onEndRequestUserInteraction?.()
    callbacks?.onInitialResponse?.(Object.fromEntries(trustchains))
    if (currentTrustchain && trustchains.has(currentTrustchain.rootId)) {
      throw new TrustchainAlreadyInitialized()
    }
    const [known] = trustchains
    const [rootId, state] = known ?? [`${ROOT_ID}-${++count}`, { index: 0, members: [] }]
    const isMember = state.members.some(({ id }) => id === memberCredentials.pubkey)
    if (!isMember) this.join(state, memberCredentials.pubkey, this.context.name)
    trustchains.set(rootId, state)
    const type = !known ? 'created' : isMember ? 'restored' : 'updated'
    return { type, trustchain: this.describe(rootId, state) }
  }

  async restoreTrustchain(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<Trustchain> {
    return this.describe(trustchain.rootId, this.enter(trustchain, memberCredentials))
  }

  async getMembers(trustchain: Trustchain, memberCredentials: MemberCredentials) {
    return [...this.enter(trustchain, memberCredentials).members]
  }

  async addMember(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    { id, name }: TrustchainMember,
  ): Promise<void> {
    this.join(this.enter(trustchain, memberCredentials), id, name)
  }

  async removeMember(
    _deviceId: string,
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    member: Pick<TrustchainMember, 'id'>,
    callbacks: TrustchainDeviceCallbacks | undefined,
    listedMemberIds: readonly string[],
  ): Promise<Trustchain> {
    const state = this.enter(trustchain, memberCredentials)
    if (state.members.some(({ id }) => !listedMemberIds.includes(id))) {
      throw new TrustchainMembersChanged('The list has changed')
    }
    const afterRotation = await this.lifecycle?.onTrustchainRotation(
      this,
      trustchain,
      memberCredentials,
    )
    callbacks?.onStartRequestUserInteraction?.()
    callbacks?.onEndRequestUserInteraction?.()
    state.index++
    state.members = state.members.filter(({ id }) => id !== member.id)
    const newTrustchain = this.describe(trustchain.rootId, state)
    await afterRotation?.(newTrustchain)
    return newTrustchain
  }

  invalidateJwt(): void {}

  async destroyTrustchain(trustchain: Trustchain, memberCredentials: MemberCredentials) {
    checkMocked(trustchain, memberCredentials)
    trustchains.delete(trustchain.rootId)
  }

  async destroyApplication(trustchain: Trustchain, memberCredentials: MemberCredentials) {
    await this.destroyTrustchain(trustchain, memberCredentials)
    return { trustchainDestroyed: true }
  }

  async encryptUserData(trustchain: Trustchain, data: Uint8Array): Promise<Uint8Array> {
    checkMocked(trustchain)
    return data.map(byte => byte ^ 0xff)
  }

  decryptUserData(trustchain: Trustchain, encrypted: Uint8Array): Promise<Uint8Array> {
    return this.encryptUserData(trustchain, encrypted)
  }

  private enter(trustchain: Trustchain, memberCredentials: MemberCredentials): MockState {
    checkMocked(trustchain, memberCredentials)
    const state = trustchains.get(trustchain.rootId)
    if (state?.members.some(({ id }) => id === memberCredentials.pubkey)) return state
    throw new TrustchainEjected('Not a member of trustchain')
  }

  private join(state: MockState, id: string, name: string): void {
    state.members = [...state.members, { id, name, permissions: Permissions.OWNER }]
  }

  private describe(rootId: string, { index }: MockState): Trustchain {
    return {
      rootId,
      walletSyncEncryptionKey: (index + 1).toString(16).padStart(64, '0'),
      applicationPath: `m/0'/${this.context.applicationId}'/${index}'`,
    }
  }
}

function checkMocked(trustchain?: Trustchain, memberCredentials?: MemberCredentials): void {
  if (trustchain && !trustchain.rootId.startsWith(ROOT_ID)) {
    throw new Error('in mock context, trustchain must be the mocked trustchain')
  }
  if (memberCredentials && !memberCredentials.privatekey.startsWith(PRIVATE_KEY_MARK)) {
    throw new Error('in mock context, memberCredentials must be the mocked memberCredentials')
  }
}
