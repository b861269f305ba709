import { writeFile } from 'node:fs/promises'
import { basename } from 'node:path'
import type { SaveDialogOptions, SaveOutcome } from '#bridge-scripts/ipc-channels.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Dialogs } from '#desktop/dialogs.ts'

/** The page proposes a file name; the user decides where the file goes. */
export async function saveWithDialog(
  dialogs: Dialogs,
  { title, defaultPath, filters }: SaveDialogOptions,
  content: string | Uint8Array,
): Promise<SaveOutcome> {
  try {
    const proposal = defaultPath === undefined ? undefined : basename(defaultPath)
    const path = await dialogs.chooseSavePath({ title, defaultPath: proposal, filters })
    if (!path) return 'canceled'
    await writeFile(path, content)
    return 'saved'
  } catch (error) {
    log('files', `a file could not be saved: ${toError(error).message}`)
    return 'failed'
  }
}
