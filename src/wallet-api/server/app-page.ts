import { delay } from '#core/async/retry.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { AskUser } from '../types/ui-hooks.ts'
import { busy, genericError } from './rpc-errors.ts'

/**
 * Milliseconds after a question without an answer. An app that asks again and again, or loads itself
 * anew to do so, must leave the user time to close it.
 */
const PAUSE = 1000

/** Milliseconds that a dialog or a job has to end, for a question that follows it at once. */
const GRACE = 2000
const STEP = 50

// By app, whatever views it has: a pile of dialogs would wear the user out.
const asking = new Map<string, AppPage>()
const refusals = new Map<string, number>()

/** What the wallet knows of the user who sits before the app. */
export type AppUser = {
  /** They are at something else: a dialog of the wallet, or a job on the device. */
  isBusy(): boolean
  /** Whether they want this app: they opened it themselves, or have clicked in it since. */
  isWithApp(): Promise<boolean>
}

const anyUser: AppUser = { isBusy: () => false, isWithApp: async () => true }

/** One page of an app, from its start until it is closed, loaded anew or ended. */
export class AppPage {
  readonly manifest: KovaAppManifest
  private readonly user: AppUser
  private readonly end = new AbortController()

  constructor(manifest: KovaAppManifest, user = anyUser) {
    this.manifest = manifest
    this.user = user
  }

  get signal(): AbortSignal {
    return this.end.signal
  }

  /** Before anything that cannot be undone: nobody may be there any more to hear of it. */
  assertOpen(): void {
    this.signal.throwIfAborted()
  }

  /** One question at a time. */
  async ask<Question extends object, Answer>(
    askUser: AskUser<Question, Answer>,
    question: Question,
  ): Promise<Awaited<Answer>> {
    const { id } = this.manifest
    this.assertOpen()
    if (asking.get(id)?.signal.aborted === false) throw busy()
    asking.set(id, this)
    try {
      // Browsers take a number far below zero for a long time.
      const refusedAt = refusals.get(id) ?? Number.NEGATIVE_INFINITY
      await delay(Math.max(0, refusedAt + PAUSE - performance.now()))
      await this.untilUserIsFree()
      this.assertOpen()
      return await this.open(askUser, question)
    } catch (error) {
      refusals.set(id, performance.now())
      throw error
    } finally {
      if (asking.get(id) === this) asking.delete(id)
    }
  }

  /** For questions that lead to the device: a link from outside must not put one there. */
  async askForDevice<Question extends object, Answer>(
    askUser: AskUser<Question, Answer>,
    question: Question,
  ): Promise<Awaited<Answer>> {
    if (!(await this.user.isWithApp())) {
      throw genericError('a link opened the app, and the user has not clicked in it yet')
    }
    return this.ask(askUser, question)
  }

  /** Last of all, since they may have begun something meanwhile. */
  async untilUserIsFree(): Promise<void> {
    for (let waited = 0; this.user.isBusy(); waited += STEP) {
      if (waited >= GRACE) throw busy()
      await delay(STEP)
    }
  }

  close(): void {
    this.end.abort(new Error('the app was closed'))
  }

  private async open<Question extends object, Answer>(
    askUser: AskUser<Question, Answer>,
    question: Question,
  ): Promise<Awaited<Answer>> {
    const { manifest, signal } = this
    let leave = () => {}
    try {
      return await new Promise<Answer>((onSuccess, onError) => {
        leave = () => onError(signal.reason)
        signal.addEventListener('abort', leave)
        askUser({ ...question, manifest, signal, onSuccess, onError })
      })
    } finally {
      signal.removeEventListener('abort', leave)
    }
  }
}
