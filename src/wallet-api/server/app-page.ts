import { delay } from '#core/async/retry.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { AskUser } from '../types/ui-hooks.ts'
import { busy } from './rpc-errors.ts'

/**
 * Milliseconds after a question without an answer. An app that asks again and again, or loads itself
 * anew to do so, must leave the user time to close it.
 */
const PAUSE = 1000

// By app, whatever views it has: a pile of dialogs would wear the user out.
const asking = new Map<string, AppPage>()
const refusals = new Map<string, number>()

/** One page of an app, from its start until it is closed, loaded anew or ended. */
export class AppPage {
  readonly manifest: KovaAppManifest
  private readonly end = new AbortController()

  constructor(manifest: KovaAppManifest) {
    this.manifest = manifest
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
      await delay(Math.max(0, (refusals.get(id) ?? 0) + PAUSE - Date.now()))
      this.assertOpen()
      return await this.open(askUser, question)
    } catch (error) {
      refusals.set(id, Date.now())
      throw error
    } finally {
      if (asking.get(id) === this) asking.delete(id)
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
