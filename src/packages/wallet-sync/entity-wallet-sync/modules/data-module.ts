import type { z } from 'zod'
import { type Edits, joinEdits } from '../edits.ts'

export type Update<Value> = { hasChanges: false } | { hasChanges: true; update: Value }

/** One member of the shared data: how it travels, and what comes of it here. */
export type WalletSyncDataModule<Local, Distant, Change = Local> = {
  /** What the member must look like to be read at all. */
  schema: z.ZodType<Distant>
  diffLocalToDistant(
    local: Local,
    distant: Distant | null,
  ): { hasChanges: boolean; nextState: Distant }
  /** `latest` is never merged against: a payload shown again would undo edits. */
  resolveIncrementalUpdate(
    local: Local,
    latest: Distant | null,
    incoming: Distant | null,
  ): Promise<Update<Change>>
  applyUpdate(local: Local, update: Change): Local
}

/** For data that travels as its edits. */
export function createEditsModule<Value>(
  schema: z.ZodType<Edits<Value>>,
  /** Which of the joined entries are kept. */
  keep: (edits: Edits<Value>) => Edits<Value> = edits => edits,
): WalletSyncDataModule<Edits<Value>, Edits<Value>> {
  return {
    schema,
    diffLocalToDistant(local, distant) {
      const nextState = keep(joinEdits(distant ?? {}, local))
      const hasChanges = !distant || joinEdits(distant, nextState) !== distant
      return { hasChanges, nextState: hasChanges ? nextState : distant }
    },
    async resolveIncrementalUpdate(local, _latest, incoming) {
      const update = keep(joinEdits(local, incoming ?? {}))
      const hasChanges = joinEdits(local, update) !== local
      return hasChanges ? { hasChanges, update } : { hasChanges }
    },
    applyUpdate: (local, update) => keep(joinEdits(local, update)),
  }
}
