import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import {
  type CommandBlock,
  encodeBlocks,
} from '#packages/wallet-sync/key-ring-protocol/command-block.ts'
import type {
  CommandStream,
  TrustchainSigner,
} from '#packages/wallet-sync/key-ring-protocol/command-stream.ts'
import { toIndexArray } from '#packages/wallet-sync/key-ring-protocol/derivation-path.ts'
import { InvalidTrustchain } from '#packages/wallet-sync/key-ring-protocol/invalid-trustchain.ts'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import { SoftwareDevice } from '#packages/wallet-sync/key-ring-protocol/software-device.ts'
import { StreamTree } from '#packages/wallet-sync/key-ring-protocol/stream-tree.ts'
import {
  decryptUserData,
  encryptUserData,
} from '#packages/wallet-sync/key-ring-protocol/user-data.ts'
import { Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { signChallengeAsMember } from '../auth/challenge-response.ts'
import type { HWDeviceProvider, TrustchainDeviceCallbacks } from '../auth/hw-device-provider.ts'
import { type JwtPolicy, runWithJwt } from '../auth/run-with-jwt.ts'
import { ServiceMessage } from '../auth/service-format.ts'
import { type JWT, type TrustchainApi, trustchainApi } from '../auth/trustchain-api.ts'
import { createMemberCredentials, toKeyPair } from '../store/member-credentials.ts'
import type { MemberCredentials } from '../store/member-credentials-schema.ts'
import {
  type Trustchain,
  TrustchainAlreadyInitialized,
  TrustchainAlreadyInitializedWithOtherSeed,
  TrustchainEjected,
  TrustchainMembersChanged,
  TrustchainNotAllowed,
  TrustchainOutdated,
  type TrustchainResultType,
} from '../trustchain.ts'
import { checkProgress, SeenStreams } from './seen-streams.ts'

export type TrustchainSDKContext = {
  /** The wallet's is 16. */
  applicationId: number
  /** What the other members see this installation as. */
  name: string
  apiBaseUrl: string
}

export type TrustchainLifecycle = {
  /** Runs before the key changes; what it returns runs after that, with the new key. */
  onTrustchainRotation(
    sdk: AnyTrustchainSDK,
    oldTrustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<undefined | ((newTrustchain: Trustchain) => Promise<void>)>
}

/** The operations that the mock has, too. */
export type AnyTrustchainSDK = Pick<
  TrustchainSDK,
  | 'withAuth'
  | 'initMemberCredentials'
  | 'getOrCreateTrustchain'
  | 'restoreTrustchain'
  | 'getMembers'
  | 'removeMember'
  | 'addMember'
  | 'invalidateJwt'
  | 'destroyTrustchain'
  | 'destroyApplication'
  | 'encryptUserData'
  | 'decryptUserData'
>

type Run<Input> = <Result>(job: (input: Input) => Promise<Result>) => Promise<Result>

/** Who speaks to the service, and who signs: the device, or this member alone. */
type Actor = { withJwt: Run<JWT>; withSigner: Run<TrustchainSigner> }

/** Brings this installation into the user's key ring and keeps it there. It stores nothing. */
export class TrustchainSDK {
  readonly context: TrustchainSDKContext
  readonly hwDeviceProvider: HWDeviceProvider
  private readonly lifecycle: TrustchainLifecycle | undefined
  private readonly api: TrustchainApi
  private readonly seen = new SeenStreams()
  private jwt: JWT | undefined
  /** Whose the JWT is. */
  private jwtKey = ''

  constructor(
    context: TrustchainSDKContext,
    hwDeviceProvider: HWDeviceProvider,
    lifecycle?: TrustchainLifecycle,
  ) {
    this.context = context
    this.hwDeviceProvider = hwDeviceProvider
    this.lifecycle = lifecycle
    this.api = trustchainApi(context.apiBaseUrl)
  }

  withAuth<Result>(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    job: (jwt: JWT) => Promise<Result>,
    policy: JwtPolicy = 'cache',
    skipPermissionCheck = false,
  ): Promise<Result> {
    const key = `${trustchain.rootId} ${memberCredentials.pubkey}`
    if (this.jwtKey !== key) this.jwt = undefined
    this.jwtKey = key
    const checkAndRun = async (jwt: JWT) => {
      if (this.jwtKey === key) this.jwt = jwt
      if (!skipPermissionCheck) checkPermissions(jwt, trustchain)
      return job(jwt)
    }
    const authenticate = () => this.auth(trustchain, memberCredentials)
    return runWithJwt(checkAndRun, this.jwt, authenticate, this.api.refreshAuth, policy)
  }

  async auth({ rootId }: Trustchain, memberCredentials: MemberCredentials): Promise<JWT> {
    const challenge = await this.api.getAuthenticationChallenge()
    const response = signChallengeAsMember(this.api.host, challenge, memberCredentials, rootId)
    try {
      return await this.api.postChallengeResponse(response)
    } catch (error) {
      if (!isErrorNamed(error, 'TalisoAPI4xx')) throw error
      const isEjected = ServiceMessage.notMember.some(words => error.message.includes(words))
      throw isEjected ? new TrustchainEjected(error.message) : error
    }
  }

  async initMemberCredentials(): Promise<MemberCredentials> {
    return createMemberCredentials()
  }

  invalidateJwt(): void {
    this.jwt = undefined
    this.hwDeviceProvider.clearJwt()
  }

  /** `currentTrustchain` is what the installation belongs to already, as far as it knows. */
  async getOrCreateTrustchain(
    deviceId: string,
    memberCredentials: MemberCredentials,
    callbacks?: TrustchainDeviceCallbacks,
    topic?: Uint8Array,
    currentTrustchain?: Trustchain | null,
  ): Promise<{ type: TrustchainResultType; trustchain: Trustchain }> {
    this.invalidateJwt()
    const device = this.asDevice(deviceId, callbacks)
    const { applicationId, name } = this.context
    let type: TrustchainResultType = 'restored'
    let trustchains = await device.withJwt(this.api.getTrustchains)
    callbacks?.onInitialResponse?.(trustchains)

    if (currentTrustchain && (await this.isRestorable(currentTrustchain, memberCredentials))) {
      throw trustchains[currentTrustchain.rootId]
        ? new TrustchainAlreadyInitialized()
        : new TrustchainAlreadyInitializedWithOtherSeed()
    }
    if (Object.keys(trustchains).length === 0) {
      log('trustchain', "getOrCreateTrustchain: no trustchain yet, let's create one")
      type = 'created'
      await this.createTrustchain(device, topic)
      await this.hwDeviceProvider.refreshJwt(deviceId, callbacks)
      trustchains = await device.withJwt(this.api.getTrustchains)
    }
    const rootId = Object.keys(trustchains).findLast(id => trustchains[id]?.['m/'])
    invariant(rootId, 'trustchainRootId should be defined')
    log('trustchain', `getOrCreateTrustchain rootId=${rootId}`)

    const { streamTree } = await device.withJwt(jwt => this.fetchTrustchain(jwt, rootId))
    await this.checkSeed(streamTree)
    let path = streamTree.getApplicationRootPath(applicationId)
    if ((await streamTree.getChild(path)?.resolve())?.isClosed()) {
      path = streamTree.getApplicationRootPath(applicationId, 1)
    }
    const self = { id: memberCredentials.pubkey, name, permissions: Permissions.OWNER }
    const tree = await this.pushMember(streamTree, path, rootId, device, self)
    if (tree !== streamTree && type === 'restored') type = 'updated'
    return { type, trustchain: await this.describe(rootId, tree, path, memberCredentials) }
  }

  async restoreTrustchain(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<Trustchain> {
    const { rootId } = trustchain
    const member = this.asMember(trustchain, memberCredentials, 'refresh')
    const { resolved, streamTree, applicationRootPath } = await this.fetchAs(member, trustchain)
    if (resolved.isClosed()) throw new TrustchainEjected('application stream is closed')
    const restored = await this.describe(rootId, streamTree, applicationRootPath, memberCredentials)
    await this.closeEarlierStreams(streamTree, rootId, member).catch(error =>
      // The next member who restores tries again.
      log('trustchain', 'an earlier stream is still open', error),
    )
    return restored
  }

  async getMembers(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<TrustchainMember[]> {
    const member = this.asMember(trustchain, memberCredentials)
    const members = [...(await this.fetchAs(member, trustchain)).resolved.getMembersData()]
    if (!members.some(({ id }) => id === memberCredentials.pubkey)) {
      throw new TrustchainEjected('Not a member of trustchain')
    }
    return members
  }

  async addMember(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    newMember: TrustchainMember,
  ): Promise<void> {
    const member = this.asMember(trustchain, memberCredentials)
    const { streamTree, applicationRootPath } = await this.fetchAs(member, trustchain)
    const { rootId } = trustchain
    const tree = await this.pushMember(streamTree, applicationRootPath, rootId, member, newMember)
    this.seen.record(rootId, tree, applicationRootPath)
  }

  /**
   * Moves everybody else to a new stream with a new key. `listedMemberIds` are the members that the
   * user saw when choosing: one who joined since could be a thief with a stolen key, who makes
   * himself a second member before his first one goes.
   */
  async removeMember(
    deviceId: string,
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    removed: Pick<TrustchainMember, 'id'>,
    callbacks: TrustchainDeviceCallbacks | undefined,
    listedMemberIds: readonly string[],
  ): Promise<Trustchain> {
    this.invalidateJwt()
    const { rootId } = trustchain
    const { applicationId, name } = this.context
    const { pubkey } = memberCredentials
    invariant(removed.id !== pubkey, 'removeMember must not be used to remove the current member.')
    const afterRotation = await this.lifecycle?.onTrustchainRotation(
      this,
      trustchain,
      memberCredentials,
    )
    const device = this.asDevice(deviceId, callbacks)
    const { resolved, streamTree, applicationRootPath } = await this.fetchAs(device, trustchain)
    const members = resolved.getMembersData()
    invariant(
      members.some(({ id }) => id === removed.id),
      'member not found',
    )
    if (members.some(({ id }) => !listedMemberIds.includes(id))) {
      throw new TrustchainMembersChanged('The list has changed')
    }

    const newPath = streamTree.getApplicationRootPath(applicationId, 1)
    const uploadClose = await this.closeStream(streamTree, applicationRootPath, rootId, device)
    const member = this.asMember(trustchain, memberCredentials)
    const self = { id: pubkey, name, permissions: Permissions.OWNER }
    let tree = await share(streamTree, newPath, device, self)
    for (const other of members.filter(({ id }) => id !== removed.id && id !== pubkey)) {
      tree = await share(tree, newPath, member, other)
    }
    // In one piece: who found only half of the members there would think that he was removed.
    const newStream = await checkedChild(tree, newPath, 'share')
    await device.withJwt(jwt => this.api.postDerivation(jwt, rootId, toHex(newStream.blocks)))
    const newTrustchain = await this.describe(rootId, tree, newPath, memberCredentials)
    await uploadClose().catch(error =>
      log('trustchain', 'the old stream has changed meanwhile', error),
    )
    // An earlier removal may have left others open. The device owns them all.
    const latest = await this.fetchAs(device, newTrustchain)
    await this.closeEarlierStreams(latest.streamTree, rootId, device)
    await this.hwDeviceProvider.refreshJwt(deviceId, callbacks)
    await afterRotation?.(newTrustchain)
    await this.withAuth(newTrustchain, memberCredentials, async jwt => jwt, 'refresh')
    return newTrustchain
  }

  /** Leaves nothing of this application; other applications keep the key ring. */
  async destroyApplication(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<{ trustchainDestroyed: boolean }> {
    this.invalidateJwt()
    const member = this.asMember(trustchain, memberCredentials, 'refresh')
    const { resolved, streamTree, applicationRootPath } = await this.fetchAs(member, trustchain)
    if (resolved.isClosed()) return { trustchainDestroyed: false }
    if (!(await streamTree.hasAnotherOpenApplication(this.context.applicationId))) {
      await this.destroyTrustchain(trustchain, memberCredentials)
      return { trustchainDestroyed: true }
    }
    const { rootId } = trustchain
    const uploadClose = await this.closeStream(streamTree, applicationRootPath, rootId, member)
    await uploadClose()
    this.invalidateJwt()
    return { trustchainDestroyed: false }
  }

  async destroyTrustchain(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
  ): Promise<void> {
    await this.withAuth(trustchain, memberCredentials, jwt =>
      this.api.deleteTrustchain(jwt, trustchain.rootId),
    )
    this.invalidateJwt()
  }

  async encryptUserData(trustchain: Trustchain, data: Uint8Array): Promise<Uint8Array> {
    return encryptUserData(hexToBytes(trustchain.walletSyncEncryptionKey), data)
  }

  async decryptUserData(trustchain: Trustchain, encrypted: Uint8Array): Promise<Uint8Array> {
    return decryptUserData(hexToBytes(trustchain.walletSyncEncryptionKey), encrypted)
  }

  async fetchTrustchain(jwt: JWT, rootId: string): Promise<{ streamTree: StreamTree }> {
    const seen = this.seen.get(rootId)
    const streamTree = StreamTree.deserialize(await this.api.getTrustchain(jwt, rootId))
    if (bytesToHex(streamTree.getRoot().getRootHash()) !== rootId) {
      throw new InvalidTrustchain('The service shows another key ring')
    }
    checkProgress(streamTree, seen)
    return { streamTree }
  }

  async fetchTrustchainAndResolve(jwt: JWT, rootId: string, applicationId: number) {
    const { streamTree } = await this.fetchTrustchain(jwt, rootId)
    const applicationRootPath = streamTree.getApplicationRootPath(applicationId)
    const applicationNode = streamTree.getChild(applicationRootPath)
    invariant(applicationNode, 'could not find the application stream.')
    const resolved = await applicationNode.resolve()
    this.seen.record(rootId, streamTree, applicationRootPath)
    return { resolved, streamTree, applicationRootPath, applicationNode }
  }

  /** Does nothing when the member is in the stream already. */
  async pushMember(
    tree: StreamTree,
    path: string,
    rootId: string,
    { withJwt, withSigner }: Actor,
    member: TrustchainMember,
  ): Promise<StreamTree> {
    const members = (await tree.getChild(path)?.resolve())?.getMembersData()
    if (members?.some(({ id }) => id === member.id)) return tree
    const shared = await share(tree, path, { withSigner }, member)
    const child = await checkedChild(shared, path, 'share')
    await withJwt(jwt =>
      members
        ? this.api.putCommands(jwt, rootId, lastBlockOf(child, path))
        : this.api.postDerivation(jwt, rootId, toHex(child.blocks)),
    )
    return shared
  }

  /** The end is signed now, and written when the result is called. */
  async closeStream(
    tree: StreamTree,
    path: string,
    rootId: string,
    { withJwt, withSigner }: Actor,
  ): Promise<() => Promise<void>> {
    const closed = await withSigner(signer => tree.close(path, signer))
    const end = lastBlockOf(await checkedChild(closed, path, 'close'), path)
    return () => withJwt(jwt => this.api.putCommands(jwt, rootId, end))
  }

  /** A rotation that was cut short leaves the removed member in an open stream. */
  private async closeEarlierStreams(tree: StreamTree, rootId: string, owner: Actor): Promise<void> {
    const { applicationId } = this.context
    for (let step = -1; ; step--) {
      const path = tree.getApplicationRootPath(applicationId, step)
      const stream = tree.getChild(path)
      if (!stream) return
      if ((await stream.resolve()).isClosed()) continue
      const uploadClose = await this.closeStream(tree, path, rootId, owner)
      await uploadClose()
    }
  }

  private async createTrustchain(
    { withJwt, withSigner }: Actor,
    topic: Uint8Array | undefined,
  ): Promise<void> {
    const tree = await withSigner(signer => StreamTree.createNewTree(signer, { topic }))
    await tree.getRoot().resolve()
    const stream = toHex(tree.getRoot().blocks)
    await withJwt(jwt => this.api.postSeed(jwt, stream))
  }

  /** The service could hand out the key ring of somebody who put this member into it. */
  private async checkSeed(tree: StreamTree): Promise<void> {
    const root = tree.getRoot()
    await root.resolve()
    const issuer = root.blocks[0]?.issuer ?? new Uint8Array()
    if (bytesToHex(issuer) === this.hwDeviceProvider.seedKey) return
    throw new InvalidTrustchain('The service shows the key ring of another device')
  }

  /** Anything but a certain no is a failure: a new key ring would take the place of the old one. */
  private async isRestorable(trustchain: Trustchain, memberCredentials: MemberCredentials) {
    try {
      await this.restoreTrustchain(trustchain, memberCredentials)
      return true
    } catch (error) {
      if (isErrorNamed(error, TrustchainEjected.name, TrustchainNotAllowed.name)) return false
      if (
        isErrorNamed(error, 'TalisoAPI4xx') &&
        error.message.includes(ServiceMessage.noTrustchain)
      )
        return false
      throw error
    }
  }

  private async describe(
    rootId: string,
    tree: StreamTree,
    path: string,
    memberCredentials: MemberCredentials,
  ): Promise<Trustchain> {
    const key = await this.getWalletSyncEncryptionKey(tree, path, memberCredentials)
    return { rootId, walletSyncEncryptionKey: key, ...this.seen.record(rootId, tree, path) }
  }

  private async getWalletSyncEncryptionKey(
    tree: StreamTree,
    path: string,
    memberCredentials: MemberCredentials,
  ): Promise<string> {
    try {
      const device = new SoftwareDevice(toKeyPair(memberCredentials))
      const streamKey = await device.readKey(tree, toIndexArray(path))
      return bytesToHex(streamKey.subarray(0, 32))
    } catch (error) {
      // A forged stream says nothing about who is a member.
      if (isErrorNamed(error, InvalidTrustchain.name) || !(error instanceof Error)) throw error
      throw new TrustchainEjected(error.message)
    }
  }

  private fetchAs({ withJwt }: Actor, trustchain: Trustchain) {
    this.seen.recall(trustchain)
    const { applicationId } = this.context
    return withJwt(jwt => this.fetchTrustchainAndResolve(jwt, trustchain.rootId, applicationId))
  }

  private asDevice(deviceId: string, callbacks?: TrustchainDeviceCallbacks): Actor {
    const provider = this.hwDeviceProvider
    return {
      withJwt: job => provider.withJwt(deviceId, job, 'cache', callbacks),
      withSigner: job => provider.withHw(deviceId, job, callbacks),
    }
  }

  /** With "refresh" the member may have fallen behind, and asks for where the others are. */
  private asMember(
    trustchain: Trustchain,
    memberCredentials: MemberCredentials,
    policy: JwtPolicy = 'cache',
  ): Actor {
    const isBehind = policy === 'refresh'
    return {
      withJwt: job => this.withAuth(trustchain, memberCredentials, job, policy, isBehind),
      withSigner: job => job(new SoftwareDevice(toKeyPair(memberCredentials))),
    }
  }
}

function checkPermissions({ permissions }: JWT, { rootId, applicationPath }: Trustchain): void {
  const paths = permissions[rootId]
  if (!paths) throw new TrustchainNotAllowed('permissions not available for current trustchain')
  if (paths[applicationPath]) return
  throw new TrustchainOutdated(`expected ${applicationPath}, got: ${Object.keys(paths)[0]}`)
}

async function checkedChild(
  tree: StreamTree,
  path: string,
  operation: 'share' | 'close',
): Promise<CommandStream> {
  const child = tree.getChild(path)
  invariant(child, `StreamTree.${operation} failed to create the child stream.`)
  await child.resolve()
  return child
}

/** In memory only. */
function share(
  tree: StreamTree,
  path: string,
  { withSigner }: Pick<Actor, 'withSigner'>,
  { id, name, permissions }: TrustchainMember,
): Promise<StreamTree> {
  return withSigner(signer => tree.share(path, signer, hexToBytes(id), name, permissions))
}

function lastBlockOf({ blocks }: CommandStream, path: string): { path: string; blocks: string[] } {
  return { path, blocks: [toHex(blocks.slice(-1))] }
}

function toHex(blocks: readonly CommandBlock[]): string {
  return bytesToHex(encodeBlocks(blocks))
}

function invariant(condition: unknown, message: string): asserts condition {
  if (!condition) throw new Error(message)
}
