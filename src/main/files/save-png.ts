import type { SaveDialogOptions, SaveOutcome } from '#bridge-scripts/ipc-channels.ts'
import type { Dialogs } from '#desktop/dialogs.ts'
import { saveWithDialog } from './save-file.ts'

export async function savePng(
  dialogs: Dialogs,
  options: SaveDialogOptions,
  base64: string,
): Promise<SaveOutcome> {
  return base64 ? saveWithDialog(dialogs, options, Buffer.from(base64, 'base64')) : 'failed'
}
