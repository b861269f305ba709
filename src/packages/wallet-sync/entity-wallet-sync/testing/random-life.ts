import { dequal } from 'dequal'
import { vi } from 'vitest'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { updateRecentAddresses } from '#core/wallet-state/synced-data.ts'
import { CloudSyncSDK } from '#packages/wallet-sync/cloud-sync/cloud-sync-sdk.ts'
import {
  MemoryCloudService,
  type StoredPayload,
} from '#packages/wallet-sync/cloud-sync/testing/memory-cloud-service.ts'
import { HWDeviceProvider } from '#packages/wallet-sync/key-ring-sdk/auth/hw-device-provider.ts'
import {
  type AnyTrustchainSDK,
  type TrustchainLifecycle,
  TrustchainSDK,
} from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import { MemoryKeyRingApp } from '#packages/wallet-sync/key-ring-sdk/testing/memory-key-ring-app.ts'
import {
  fetchFromMemory,
  type MemoryRequest,
  type MemoryService,
} from '#packages/wallet-sync/key-ring-sdk/testing/memory-services.ts'
import { MemoryTrustchainService } from '#packages/wallet-sync/key-ring-sdk/testing/memory-trustchain-service.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { type Contact, listContactEntries } from '../contacts/contact-entries.ts'
import { createSaveNewUpdate, settleAfterStart } from '../store/local-state.ts'
import { createRotationLifecycle, syncWallet } from '../sync-pass.ts'
import { LightKeyRing } from './light-key-ring.ts'
import {
  addAccount,
  createTestStore,
  readStored,
  type TestStore,
  testModules,
  writeAccounts,
  writeWallet,
} from './test-wallet.ts'

/** With `signatures` the key ring is the real one, which takes its time. */
export type Troubles = {
  /** The real key ring, which takes its time. */
  signatures?: boolean
  lostAnswers?: boolean
  crashes?: boolean
  rotations?: boolean
  lies?: boolean
}

const STEPS = 40

/** Three installations of one person, a while long. Gives what went wrong in the end. */
export async function liveOnce(seed: number, troubles: Troubles): Promise<string[]> {
  const world = new World(seed, troubles)
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => world.now)
  try {
    await world.begin()
    for (let step = 0; step < STEPS; step++) await world.live()
    return await world.end()
  } finally {
    clock.mockRestore()
    vi.unstubAllGlobals()
  }
}

export class World {
  now = 1_000_000
  /** What each field was set to last: the truth in the end. */
  readonly truth = new Map<string, unknown>()
  private readonly random: () => number
  private readonly troubles: Troubles
  private isHonest = true
  private readonly device = new MemoryKeyRingApp()
  private readonly trustchain = new MemoryTrustchainService()
  private readonly lightRing = new LightKeyRing()
  readonly cloud = new MemoryCloudService((rootId, path) =>
    (this.troubles.signatures ? this.trustchain : this.lightRing).isClosed(rootId, path),
  )
  private readonly history: StoredPayload[] = []
  readonly installations = ['a', 'b', 'c'].map(name => new Installation(name, this))
  private count = 0

  constructor(seed: number, troubles: Troubles) {
    this.random = makeRandom(seed)
    this.troubles = troubles
  }

  chance = (probability: number) => this.random() < probability
  pick = <Item>(items: readonly Item[]): Item | undefined =>
    items[Math.floor(this.random() * items.length)]
  next = (word: string) => `${word}${++this.count}`

  readonly services: Record<string, MemoryService> = {
    [this.trustchain.host]: request => this.serve(request, this.trustchain.handle),
    [this.cloud.host]: request => this.serve(request, this.answerFromCloud),
  }

  get cloudUrl() {
    return `https://${this.cloud.host}`
  }

  connect(installation: Installation, lifecycle: TrustchainLifecycle): AnyTrustchainSDK {
    const { name } = installation
    if (!this.troubles.signatures) {
      return this.lightRing.connect(() => this.fail(installation, 0.02), lifecycle)
    }
    const apiBaseUrl = `https://${this.trustchain.host}/${name}`
    const provider = new HWDeviceProvider(apiBaseUrl, this.device.withDevice)
    return new TrustchainSDK({ applicationId: 16, name, apiBaseUrl }, provider, lifecycle)
  }

  async begin() {
    vi.stubGlobal('fetch', fetchFromMemory(this.services))
    for (const installation of this.installations) await installation.join()
    this.isHonest = false
  }

  async live() {
    this.now += 1000
    const one = this.pick(this.installations) as Installation
    const what = this.random()
    if (what < 0.55) one.edit()
    else if (what < 0.85) await one.tryTo(() => one.sync())
    else if (what < 0.9) one.restart()
    else if (this.troubles.rotations) {
      const other = this.pick(this.installations) as Installation
      const meanwhile = other === one ? undefined : other.tryTo(() => other.sync())
      await Promise.all([one.tryTo(() => one.rotate()), meanwhile])
    }
  }

  async end(): Promise<string[]> {
    this.isHonest = true
    const [first] = this.installations as [Installation]
    for (const one of this.installations) one.restart()
    for (const one of [...this.installations, ...this.installations]) {
      this.now += 1000
      await one.sync()
    }
    const problems = this.installations
      .filter(one => !dequal(one.summary(), first.summary()))
      .map(({ name }) => `${name} differs from a`)
    const summary = first.summary()
    for (const [field, value] of this.truth) {
      if (!dequal(summary[field], value)) {
        problems.push(`${field} is ${JSON.stringify(summary[field])}, not ${JSON.stringify(value)}`)
      }
    }
    return [...problems, ...first.listUnproven()]
  }

  private serve(request: MemoryRequest, service: MemoryService): unknown {
    const [, name, ...path] = request.path.split('/')
    const installation = this.installations.find(one => one.name === name) as Installation
    this.fail(installation, 0.02)
    const answer = service({ ...request, path: `/${path.join('/')}` })
    this.fail(installation, 0.04)
    return answer
  }

  /** The line may fail before or after the service did its work, and the program may crash. */
  private fail(installation: Installation, probability: number): void {
    if (installation.hasCrashed) throw new TypeError('the program is gone')
    if (this.isHonest || !this.chance(probability)) return
    if (this.troubles.crashes && this.chance(0.5)) installation.hasCrashed = true
    if (this.troubles.lostAnswers || installation.hasCrashed) throw new TypeError('no answer')
  }

  private answerFromCloud = (request: MemoryRequest): unknown => {
    const mayLie = this.troubles.lies && !this.isHonest && this.chance(0.15)
    const { method, body, query } = request
    if (mayLie && method === 'POST') return { status: 'updated' }
    if (mayLie && method === 'GET') {
      const old = this.pick(this.history)
      const version = this.chance(0.5) ? old?.version : Number(query.get('version')) + 1
      return this.pick([
        { status: 'no-data' },
        { status: 'up-to-date' },
        old ? { status: 'out-of-sync', payload: old.payload, version } : { status: 'no-data' },
      ])
    }
    const answer = this.cloud.handle(request)
    if (method === 'POST') {
      this.history.push({ version: Number(query.get('version')), payload: body.payload })
    }
    return answer
  }
}

class Installation {
  readonly name: string
  hasCrashed = false
  private readonly world: World
  private readonly credentials = createMemberCredentials()
  private trustchain!: Trustchain
  private store: TestStore = createTestStore()
  private disk = { wallet: writeWallet(this.store), accounts: writeAccounts(this.store) }
  private sdk!: AnyTrustchainSDK
  private cloudSync!: CloudSyncSDK
  private readonly modules = testModules()

  constructor(name: string, world: World) {
    this.name = name
    this.world = world
  }

  async join() {
    this.restart()
    this.trustchain = (await this.sdk.getOrCreateTrustchain('', this.credentials)).trustchain
  }

  restart() {
    this.hasCrashed = false
    this.store = readStored(this.disk.wallet, this.disk.accounts)
    settleAfterStart(this.store)
    const { store, modules } = this
    const saveNewUpdate = createSaveNewUpdate(modules, store)
    const lifecycle = createRotationLifecycle({
      store,
      getModules: () => modules,
      getCloudSync: () => this.cloudSync,
      saveNewUpdate,
    })
    this.sdk = this.world.connect(this, lifecycle)
    this.cloudSync = new CloudSyncSDK({
      apiBaseUrl: `${this.world.cloudUrl}/${this.name}`,
      slug: 'kova',
      trustchainSdk: this.sdk,
      getCurrentVersion: () => store.getState().walletState.walletSyncState.version,
      saveNewUpdate,
    })
  }

  /** Without a connection it goes on; after a crash it starts from the disk. */
  async tryTo(work: () => Promise<void>) {
    try {
      await work()
    } catch (error) {
      if (error instanceof Error && error.name === 'TrustchainEjected') throw error
    }
    if (this.hasCrashed) this.restart()
    else this.save()
  }

  /** An orderly end, and the next start. */
  restartFromNow() {
    this.save()
    this.restart()
  }

  async sync() {
    const { store, modules, cloudSync, sdk: trustchainSdk, trustchain } = this
    const memberCredentials = this.credentials
    const onTrustchainRestored = (restored: Trustchain) => {
      this.trustchain = restored
    }
    await syncWallet({
      store,
      modules,
      cloudSync,
      trustchainSdk,
      trustchain,
      memberCredentials,
      onTrustchainRestored,
    })
  }

  /** Somebody else joins and is removed. */
  async rotate() {
    const { sdk, credentials } = this
    const trustchain = await sdk.restoreTrustchain(this.trustchain, credentials)
    this.trustchain = trustchain
    const { pubkey: id } = createMemberCredentials()
    await sdk.addMember(trustchain, credentials, { id, name: 'lost', permissions: 7 })
    const ids = (await sdk.getMembers(trustchain, credentials)).map(({ id }) => id)
    this.trustchain = await sdk.removeMember('', trustchain, credentials, { id }, undefined, ids)
  }

  edit() {
    const { world, store } = this
    const edits = [this.addAccount, this.removeAccount, this.rename, this.pay, this.editContacts]
    world.pick(edits)?.call(this)
    this.disk.wallet = writeWallet(store)
    // A power cut between the two writes.
    if (world.chance(0.1)) this.restart()
    this.save()
  }

  private save() {
    this.disk = { wallet: writeWallet(this.store), accounts: writeAccounts(this.store) }
  }

  addAccount() {
    const address = this.world.next('0x')
    addAccount(this.store, address)
    this.world.truth.set(`account ${address}`, true)
  }

  private removeAccount() {
    const account = this.world.pick(this.store.getState().accounts)
    if (!account || this.world.chance(0.5)) return
    this.store.dispatch({ type: 'REMOVE_ACCOUNT', payload: account })
    this.world.truth.set(`account ${account.freshAddress}`, undefined)
  }

  private rename() {
    const account = this.world.pick(this.store.getState().accounts)
    if (!account) return
    const { accountNames } = this.store.getState().walletState
    const name = accountNames[account.id] && this.world.chance(0.2) ? '' : this.world.next('name')
    this.store.dispatch(setAccountName(account.id, name))
    this.world.truth.set(`name ${account.freshAddress}`, name || undefined)
  }

  private pay() {
    const { recentAddresses } = this.store.getState().walletState
    const address = this.world.pick(['x', 'y', 'z']) as string
    const others = (recentAddresses.bitcoin ?? []).filter(one => one.address !== address)
    const recent = { address, lastUsed: this.world.now }
    this.store.dispatch(updateRecentAddresses({ bitcoin: [recent, ...others] }))
    this.world.truth.set(`paid ${address}`, this.world.now)
  }

  private editContacts() {
    const { contacts } = this.store.getState().contacts
    const contact = this.world.pick(contacts) as Contact
    const changed = this.changeContact(contact)
    const others = contacts.filter(one => one !== contact)
    const next = changed === contact ? contacts : [...others, ...(changed ? [changed] : [])]
    const added = this.world.chance(0.3) ? [this.makeContact()] : []
    this.store.dispatch({ type: 'contacts/change', payload: [...next, ...added] })
  }

  private makeContact(): Contact {
    const id = this.world.next('contact-')
    this.world.truth.set(`contact ${id}`, true)
    return { id, name: id, addresses: [], isMe: false }
  }

  /** As the reducers of the contacts and the device do it. Nothing for a contact that was deleted. */
  private changeContact(contact: Contact): Contact | undefined {
    const { world } = this
    const forget = (address: { id: string }) => world.truth.delete(`address ${address.id}`)
    const { addresses, deviceCredentials } = contact
    const what = world.pick(['address', 'address', 'rename', 'delete address', 'delete'])
    if (what === 'address') {
      const groupHandle = deviceCredentials?.groupHandle ?? world.next('group')
      const id = world.next('address-')
      world.truth.set(`address ${id}`, true)
      const device = { blockchainFamily: 'evm', chainId: 1, hmacRest: `${groupHandle} ${id}` }
      const address = { id, currencyId: 'ethereum', label: id, address: id, device }
      return { ...prove(contact, groupHandle), addresses: [...addresses, address] }
    }
    if (what === 'rename') {
      const renamed = { ...contact, name: world.next('Name ') }
      return deviceCredentials ? prove(renamed, deviceCredentials.groupHandle) : renamed
    }
    if (what === 'delete address') {
      const [first, ...rest] = addresses
      if (!first) return contact
      forget(first)
      if (rest.length > 0) return { ...contact, addresses: rest }
      const { deviceCredentials: _, ...bare } = contact
      return { ...bare, addresses: rest }
    }
    if (contact.isMe || world.chance(0.5)) return contact
    world.truth.delete(`contact ${contact.id}`)
    addresses.forEach(forget)
    return undefined
  }

  /** By field, as the truth has them. */
  summary(): Record<string, unknown> {
    const { accounts, walletState, contacts } = this.store.getState()
    const { accountNames, recentAddresses } = walletState
    return Object.fromEntries([
      ...accounts.map(({ freshAddress }) => [`account ${freshAddress}`, true]),
      ...Object.entries(accountNames).map(([id, name]) => [`name ${id.split(':')[3]}`, name]),
      ...(recentAddresses.bitcoin ?? []).map(one => [`paid ${one.address}`, one.lastUsed]),
      ...contacts.contacts.map(({ id, name }) => [`contact ${id}`, Boolean(name)]),
      ...contacts.contacts.flatMap(({ addresses }) =>
        addresses.map(({ id }) => [`address ${id}`, true]),
      ),
      ['contacts', listContactEntries(contacts.contacts)],
    ])
  }

  /** Names that the device would not take beside their addresses. */
  listUnproven(): string[] {
    return this.store.getState().contacts.contacts.flatMap(contact => {
      const group = contact.deviceCredentials?.groupHandle ?? ''
      const isProven =
        contact.addresses.length === 0 ||
        (dequal(contact, { ...prove(contact, group) }) &&
          contact.addresses.every(({ id, device }) => device.hmacRest === `${group} ${id}`))
      return isProven ? [] : [`${contact.name} is not proven`]
    })
  }
}

function prove(contact: Contact, groupHandle: string): Contact {
  const hmacProof = `${groupHandle} ${contact.name}`
  return { ...contact, deviceCredentials: { groupHandle, hmacProof } }
}

/** The same numbers for the same seed. */
function makeRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}
