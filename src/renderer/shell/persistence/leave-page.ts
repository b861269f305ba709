import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { flushWrites } from './key-writer.ts'

// All ways to end the page. They come after the last write.

export async function reloadPage(): Promise<void> {
  await flushWrites()
  await getWindowBridge().app.reload()
}

export async function quitApp(): Promise<void> {
  await flushWrites()
  await getWindowBridge().app.quit()
}

export async function quitAndInstallUpdate(): Promise<void> {
  await flushWrites()
  await getWindowBridge().updater.quitAndInstall()
}

export async function openUserDataDirectoryAndQuit(): Promise<void> {
  await getWindowBridge().files.openUserDataDirectory()
  await quitApp()
}
