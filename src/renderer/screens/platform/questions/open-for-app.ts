import { getCurrentRouteName } from '#core/analytics/track.ts'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import {
  closeModal,
  type ModalData,
  type ModalName,
  modalsSelector,
  openModal,
} from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

export function describeAsker({ name, url }: Pick<KovaAppManifest, 'name' | 'url'>): Asker {
  return { name, host: new URL(url).host }
}

/** Where the user was when an app asked, for analytics. */
export function getEmbeddedAppPageName(): string {
  const name = getCurrentRouteName({ fallback: 'Unknown' })
  return name === 'Platform Catalog' ? 'Discover' : name
}

/** Who asks, until the signal aborts. */
export type AppQuestion = { manifest: KovaAppManifest; signal: AbortSignal }

/**
 * The modal names the app, and closes when nobody waits for its answer any more. Gives what closes it before:
 * whatever has taken its place by then stays.
 */
export function openModalForApp<Name extends ModalName>(
  { getState, dispatch }: AppStore,
  { manifest, signal }: AppQuestion,
  name: Name,
  data: ModalData[Name],
): () => void {
  signal.throwIfAborted()
  const asked = Object.assign({ asker: describeAsker(manifest) }, data) as ModalData[ModalName]
  dispatch(openModal(name as ModalName, asked))
  const getOpening = () => modalsSelector(getState())[name]?.opening
  const opening = getOpening()
  const close = () => {
    if (getOpening() === opening) dispatch(closeModal(name))
  }
  signal.addEventListener('abort', close, { once: true })
  return close
}
