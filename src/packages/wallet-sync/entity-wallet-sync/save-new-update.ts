import { dequal } from 'dequal'
import type { CloudSyncUpdateEvent } from '#packages/wallet-sync/cloud-sync/cloud-sync-sdk.ts'
import type { CombinedModules } from './modules/combine-modules.ts'

type Options<State, Local, Distant extends object> = {
  walletsync: CombinedModules<Local, Distant>
  getState(): State
  latestDistantStateSelector(state: State): Distant | null
  latestDistantVersionSelector(state: State): number
  localStateSelector(state: State): Local
  /** Without a new local state only the distant one is recorded. */
  saveUpdate(data: Distant | null, version: number, newLocalState: Local | null): Promise<void>
}

/** Takes over what the cloud sync brings. */
export function makeSaveNewUpdate<State, Local, Distant extends object>({
  walletsync,
  getState,
  latestDistantStateSelector,
  latestDistantVersionSelector,
  localStateSelector,
  saveUpdate,
}: Options<State, Local, Distant>) {
  return async (event: CloudSyncUpdateEvent): Promise<void> => {
    if (event.type === 'deleted-data') return saveUpdate(null, 0, null)
    const data = event.data as Distant
    const { version } = event
    if (event.type === 'pushed-data') return saveUpdate(data, version, null)

    const state = getState()
    const latest = latestDistantStateSelector(state)
    const resolved = await walletsync.resolveIncrementalUpdate(
      localStateSelector(state),
      latest,
      data,
    )
    if (resolved.hasChanges) {
      // The user went on meanwhile.
      const local = localStateSelector(getState())
      return saveUpdate(data, version, walletsync.applyUpdate(local, resolved.update))
    }
    // A rotation keeps the number, and may have found other data.
    const isKnown = version === latestDistantVersionSelector(state) && dequal(data, latest)
    if (!isKnown) await saveUpdate(data, version, null)
  }
}
