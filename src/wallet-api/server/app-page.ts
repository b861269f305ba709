import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { AskUser } from '../types/ui-hooks.ts'
import { busy } from './rpc-errors.ts'

/** Ids of the apps that wait for the user at present. */
const asking = new Set<string>()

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

  /** One question at a time, whatever views the app has: a pile of dialogs would wear the user out. */
  async ask<Question extends object, Answer>(
    askUser: AskUser<Question, Answer>,
    question: Question,
  ): Promise<Answer> {
    const { manifest, signal } = this
    this.assertOpen()
    if (asking.has(manifest.id)) throw busy()
    asking.add(manifest.id)
    try {
      return await new Promise<Answer>((onSuccess, onError) => {
        signal.addEventListener('abort', () => onError(signal.reason), { once: true })
        askUser({ ...question, manifest, signal, onSuccess, onError })
      })
    } finally {
      asking.delete(manifest.id)
    }
  }

  close(): void {
    this.end.abort(new Error('the app was closed'))
  }
}
