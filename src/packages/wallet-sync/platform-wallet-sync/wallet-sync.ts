import type { Dispatch, UnknownAction } from '@reduxjs/toolkit'
import {
  BehaviorSubject,
  debounceTime,
  defer,
  distinctUntilChanged,
  EMPTY,
  interval,
  map,
  merge,
  Observable,
  repeat,
  retry,
  Subject,
  skip,
  startWith,
  tap,
} from 'rxjs'
import { JobQueue } from '#core/async/job-queue.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import type { WalletSyncEnvironmentConfig } from '#core/env/wallet-sync-environment.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import type { AccountSources } from '#core/sync/read-account.ts'
import type { WalletSyncUserState } from '#core/sync/use-sync-refresh.ts'
import { walletSyncUpdate } from '#core/wallet-state/synced-data.ts'
import { CloudSyncSDK } from '#packages/wallet-sync/cloud-sync/cloud-sync-sdk.ts'
import { createWalletSyncModules } from '#packages/wallet-sync/entity-wallet-sync/modules/wallet-sync-modules.ts'
import {
  createSaveNewUpdate,
  latestDistantVersionSelector,
} from '#packages/wallet-sync/entity-wallet-sync/store/local-state.ts'
import type { WalletSyncRoot } from '#packages/wallet-sync/entity-wallet-sync/store/synced-edits.slice.ts'
import {
  createRotationLifecycle,
  syncWallet,
} from '#packages/wallet-sync/entity-wallet-sync/sync-pass.ts'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import type {
  TrustchainDeviceCallbacks,
  WithDevice,
} from '#packages/wallet-sync/key-ring-sdk/auth/hw-device-provider.ts'
import {
  type HostPairingOptions,
  hostPairing,
} from '#packages/wallet-sync/key-ring-sdk/pairing/host-pairing.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import type { AnyTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { MemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import { resetTrustchainStore } from '#packages/wallet-sync/key-ring-sdk/store/new-member.ts'
import {
  setTrustchain,
  type TrustchainRoot,
  type TrustchainStore,
} from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import {
  type Trustchain,
  TrustchainNotFound,
  TrustchainRemovalUnfinished,
  type TrustchainResultType,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { findTrustchainRemedy } from './trustchain-remedy.ts'

type Root = WalletSyncRoot & TrustchainRoot
type Store = {
  getState(): Root
  dispatch: Dispatch<UnknownAction>
  subscribe(listener: () => void): () => void
}

export type WalletSyncOptions = {
  store: Store
  services: WalletSyncEnvironmentConfig
  isMock: boolean
  memberName: string
  withDevice: WithDevice
  bridgeCache: AccountSources['bridgeCache']
  getBlacklistedTokenIds(): string[]
  /** Resolves once what the store holds is on the disk, and fails while that takes nothing. */
  keep(): Promise<void>
  onModuleError(moduleKey: string, error: Error): void
  /** Of a pass. */
  onError(error: Error): void
}

/** Milliseconds. */
export type WatchConfig = { pollingInterval?: number; userIntentDebounce?: number }

type ShownPairing = Pick<HostPairingOptions, 'onQRCode' | 'onPin' | 'onPinAccepted' | 'signal'>
type Member = { trustchain: Trustchain; memberCredentials: MemberCredentials }

/** The wallet's stream in a key ring. */
const APPLICATION_ID = 16
const SLUG = 'kova'
/** The service tells of news at once; this is for the time when it cannot. */
const POLLING_INTERVAL = 60_000
const USER_INTENT_DEBOUNCE = 1000
/** Not at each poll: a pass waits for the chains, and other work on the sync for the pass. */
const POLLS_PER_IMPORT = 5

/** Keeps this installation and the others of its key ring alike. There is one for the process. */
export class WalletSync {
  readonly trustchainSdk: AnyTrustchainSDK
  readonly cloudSync: CloudSyncSDK
  readonly status = new BehaviorSubject<Omit<WalletSyncUserState, 'onUserRefresh'>>({
    visualPending: false,
    walletSyncError: null,
  })
  /** This installation has learnt that it is in the key ring no more, and the user should, too. */
  readonly removals = new Subject<void>()
  readonly #options: WalletSyncOptions
  readonly #modules: ReturnType<typeof createWalletSyncModules>
  readonly #jobs = new JobQueue()
  /** The pass that has not begun yet. */
  #nextPass: Promise<void> | undefined
  #seenPasses = 0

  constructor(options: WalletSyncOptions) {
    const { store, services, memberName: name, bridgeCache, getBlacklistedTokenIds } = options
    this.#options = options
    this.#modules = createWalletSyncModules(
      {
        getAccountBridge,
        bridgeCache,
        get blacklistedTokenIds() {
          return getBlacklistedTokenIds()
        },
      },
      options.onModuleError,
    )
    const saveNewUpdate = createSaveNewUpdate(this.#modules, store)
    this.trustchainSdk = createTrustchainSDK(
      options.isMock,
      { applicationId: APPLICATION_ID, name, apiBaseUrl: services.trustchainApiBaseUrl },
      options.withDevice,
      createRotationLifecycle({
        store,
        getModules: () => this.#modules,
        getCloudSync: () => this.cloudSync,
        saveNewUpdate,
      }),
    )
    this.cloudSync = new CloudSyncSDK({
      apiBaseUrl: services.cloudSyncApiBaseUrl,
      slug: SLUG,
      trustchainSdk: this.trustchainSdk,
      getCurrentVersion: () => latestDistantVersionSelector(store.getState()),
      saveNewUpdate,
    })
  }

  /** Fails without a key ring. */
  getMember(): Member {
    const { trustchain, memberCredentials } = this.#options.store.getState().trustchain
    if (!trustchain || !memberCredentials) {
      throw new TrustchainNotFound('trustchain or memberCredentials is not set')
    }
    return { trustchain, memberCredentials }
  }

  /** Work on the key ring or its data: nothing else happens to them meanwhile. */
  run<Result>(job: () => Promise<Result>): Promise<Result> {
    return this.#jobs.run(job)
  }

  /** The user waits for it. */
  #runNow<Result>(job: () => Promise<Result>): Promise<Result> {
    tryPausedServices()
    return this.run(job)
  }

  /** A key ring is on the disk before anything is done with its key. */
  adopt = async (trustchain: Trustchain): Promise<void> => {
    this.#options.store.dispatch(setTrustchain(trustchain))
    await this.#tryToKeep()
  }

  /** On a full disk the others can be followed all the same: the next start catches up again. */
  async #tryToKeep(): Promise<void> {
    await this.#options.keep().catch(error => log('wallet-sync', 'not stored yet', error))
  }

  /** A member whose credentials a crash has lost would stand in the key ring for good. */
  async #keepCredentials(): Promise<TrustchainStore & { memberCredentials: MemberCredentials }> {
    const { store, keep } = this.#options
    const { trustchain, memberCredentials } = store.getState().trustchain
    // Those on the disk could not be read, and must not be replaced.
    if (!memberCredentials) throw new Error('memberCredentials is not set')
    await keep()
    return { trustchain, memberCredentials }
  }

  /** Makes a key ring with the device, or joins the one that its seed has. */
  join(deviceId: string, callbacks: TrustchainDeviceCallbacks): Promise<TrustchainResultType> {
    return this.#runNow(async () => {
      const { trustchain: own, memberCredentials } = await this.#keepCredentials()
      const { type, trustchain } = await this.trustchainSdk.getOrCreateTrustchain(
        deviceId,
        memberCredentials,
        callbacks,
        undefined,
        own,
      )
      await this.adopt(trustchain)
      return type
    })
  }

  /** Pairs with the installation that scans the QR code. */
  async pair(shown: ShownPairing): Promise<void> {
    const { services, memberName } = this.#options
    const { trustchain, memberCredentials } = await this.#keepCredentials()
    shown.signal?.throwIfAborted()
    const { trustchainSdk } = this
    const joined = await hostPairing({
      ...shown,
      trustchain,
      memberCredentials,
      memberName,
      apiBaseUrl: services.trustchainApiBaseUrl,
      addMember: newMember =>
        this.#runNow(async () => {
          const { trustchain } = this.getMember()
          await trustchainSdk.addMember(trustchain, memberCredentials, newMember)
          return trustchain
        }),
      restoreTrustchain: joined => trustchainSdk.restoreTrustchain(joined, memberCredentials),
    })
    if (!trustchain) await this.run(() => this.adopt(joined))
  }

  /** `listedIds` are the members that the user saw when choosing. */
  removeMember(
    deviceId: string,
    member: Pick<TrustchainMember, 'id'>,
    callbacks: TrustchainDeviceCallbacks,
    listedIds: readonly string[],
  ): Promise<void> {
    return this.#runNow(async () => {
      // What only the service has can be lost when this is cut short: nobody reads it with an old key.
      await this.#askAgain(() => this.#sync())
      await this.#tryToKeep()
      const { trustchain, memberCredentials } = this.getMember()
      const sdk = this.trustchainSdk
      try {
        await this.adopt(
          await sdk.removeMember(
            deviceId,
            trustchain,
            memberCredentials,
            member,
            callbacks,
            listedIds,
          ),
        )
      } catch (error) {
        if (await this.#isStillListed(member)) throw error
      }
    })
  }

  /**
   * After a removal that failed. The others may have a new key already, and what is written under
   * the old one could still be read by who was removed.
   */
  async #isStillListed(member: Pick<TrustchainMember, 'id'>): Promise<boolean> {
    const { trustchain, memberCredentials } = this.getMember()
    // Without the old token, the next pass catches up if this does not.
    this.trustchainSdk.invalidateJwt()
    try {
      const restored = await this.trustchainSdk.restoreTrustchain(trustchain, memberCredentials)
      await this.adopt(restored)
      const members = await this.trustchainSdk.getMembers(restored, memberCredentials)
      return members.some(({ id }) => id === member.id)
    } catch (cause) {
      throw new TrustchainRemovalUnfinished(undefined, {}, { cause })
    }
  }

  getMembers(): Promise<TrustchainMember[]> {
    return this.#askAgain(async () => {
      const { trustchain, memberCredentials } = this.getMember()
      return this.trustchainSdk.getMembers(trustchain, memberCredentials)
    })
  }

  /** One odd answer does not end the sync: only who is refused with a new login, too, is out. */
  async #askAgain<Result>(question: () => Promise<Result>): Promise<Result> {
    try {
      return await question()
    } catch (error) {
      if (findTrustchainRemedy(error) !== 'reset') throw error
      log('wallet-sync', 'no member any more? Asking again', error)
      this.trustchainSdk.invalidateJwt()
      return question()
    }
  }

  /** Deletes what was shared, for all installations. Each keeps its own. */
  deleteBackup(): Promise<void> {
    return this.#runNow(async () => {
      const { trustchain, memberCredentials } = this.#options.store.getState().trustchain
      if (trustchain && memberCredentials) {
        await this.cloudSync.destroy(trustchain, memberCredentials)
        await this.trustchainSdk.destroyApplication(trustchain, memberCredentials)
      }
      this.leave()
    })
  }

  /** Catches up with members that have moved on to a new key. */
  restore(): Promise<void> {
    return this.run(async () => {
      const { trustchain, memberCredentials } = this.getMember()
      await this.adopt(await this.trustchainSdk.restoreTrustchain(trustchain, memberCredentials))
    })
  }

  /** Leaves the key ring. What was shared stays here. */
  leave(): void {
    const { dispatch } = this.#options.store
    dispatch(resetTrustchainStore())
    dispatch(walletSyncUpdate({ data: null, version: 0 }))
    this.trustchainSdk.invalidateJwt()
  }

  /** Keeps up with the user and with the other installations until the result is called. */
  follow(watch: WatchConfig = {}): () => void {
    const { userIntentDebounce = USER_INTENT_DEBOUNCE } = watch
    const pollingInterval = watch.pollingInterval || POLLING_INTERVAL
    const edits = this.#listenToUser().pipe(debounceTime(userIntentDebounce))
    const news = this.#listenToOthers().pipe(
      retry({ delay: pollingInterval }),
      repeat({ delay: pollingInterval }),
    )
    const polls = interval(pollingInterval).pipe(
      tap(count => {
        if (count % POLLS_PER_IMPORT === 0) this.#importMissingNext()
      }),
    )
    const passes = merge(edits, news, polls).subscribe(() => this.#pass())
    void this.#showPass()
    return () => passes.unsubscribe()
  }

  /** Accounts of the others whose chains gave no answer are added once these do. */
  #importMissingNext(): void {
    const { nonImportedAccountInfos } = this.#options.store.getState().walletState
    if (nonImportedAccountInfos.length > 0) this.cloudSync.pullAllNext()
  }

  /** As the user asked for it: all that the service has is read anew. */
  refresh = (): void => {
    if (!this.#options.store.getState().trustchain.trustchain) return
    tryPausedServices()
    this.cloudSync.pullAllNext()
    void this.#showPass()
  }

  async #showPass(): Promise<void> {
    this.#seenPasses++
    this.#report({ visualPending: true })
    await this.#pass()
    this.#seenPasses--
    this.#report({ visualPending: this.#seenPasses > 0 })
  }

  async #pass(): Promise<void> {
    this.#nextPass ??= this.run(() => {
      this.#nextPass = undefined
      return this.#trySync()
    })
    await this.#nextPass
  }

  async #trySync(): Promise<void> {
    const { store, onError } = this.#options
    if (!store.getState().trustchain.trustchain) return
    try {
      await this.#askAgain(() => this.#sync())
      this.#report({ walletSyncError: null })
    } catch (thrown) {
      const error = toError(thrown)
      log('wallet-sync', 'a pass has failed', error)
      this.#report({ walletSyncError: error })
      onError(error)
    }
  }

  #sync(): Promise<void> {
    const { cloudSync, trustchainSdk } = this
    return syncWallet({
      ...this.getMember(),
      store: this.#options.store,
      cloudSync,
      trustchainSdk,
      modules: this.#modules,
      onTrustchainRestored: this.adopt,
    })
  }

  #report(change: Partial<Omit<WalletSyncUserState, 'onUserRefresh'>>): void {
    this.status.next({ ...this.status.value, ...change })
  }

  #listenToUser(): Observable<unknown> {
    const { store } = this.#options
    const changes = new Observable<void>(subscriber => store.subscribe(() => subscriber.next()))
    return changes.pipe(
      startWith(undefined),
      map(() => store.getState()),
      distinctUntilChanged(
        (before, now) =>
          before.syncedEdits === now.syncedEdits &&
          before.walletState.recentAddresses === now.walletState.recentAddresses,
      ),
      skip(1),
    )
  }

  #listenToOthers(): Observable<unknown> {
    return defer(() => {
      const { trustchain, memberCredentials } = this.#options.store.getState().trustchain
      return trustchain && memberCredentials
        ? this.cloudSync.listenNotifications(trustchain, memberCredentials)
        : EMPTY
    })
  }
}
