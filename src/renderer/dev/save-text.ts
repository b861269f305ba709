import type { SaveOutcome } from '#bridge-scripts/ipc-channels.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** Asks where to save a text. The name may come from a foreign file, but it names no folder. */
export function saveText(fileName: string, text: string): Promise<SaveOutcome> {
  const defaultPath = fileName.replace(/[\p{C}<>:"/\\|?*]+/gu, '-').replace(/^\.+/, '')
  return getWindowBridge().files.exportOperations({ title: fileName, defaultPath }, text)
}

export const saveJson = (fileName: string, value: unknown): Promise<SaveOutcome> =>
  saveText(fileName, `${JSON.stringify(value, null, 2)}\n`)
