import { findBrowser } from './browser/find-browser.mjs'
import type { DesktopShell } from './desktop-shell.ts'
import { openWindow } from './open-window.ts'
import { readClipboard } from './system/clipboard.ts'
import { systemDialogs } from './system/file-dialogs.ts'
import { keepAwake } from './system/keep-awake.ts'
import { openWithSystem } from './system/open-with-system.ts'

export type ShellSettings = {
  /** Path of the browser. Without it, the system's Chromium. */
  browserPath?: string
  /** For tests: the browser also listens on a loopback port, and writes it into its profile. */
  isDebuggable?: boolean
}

export function createDesktopShell(settings: ShellSettings = {}): DesktopShell {
  return {
    openWindow: options => {
      const browserPath = settings.browserPath ?? findBrowser()
      if (!browserPath) throw new Error('No Chromium found: install it or set CHROMIUM_PATH')
      const isDebuggable = settings.isDebuggable ?? Boolean(process.env.WALLET_DEBUGGING)
      return openWindow(options, { browserPath, isDebuggable })
    },
    dialogs: systemDialogs,
    keepAwake,
    openExternal: openWithSystem,
    openDirectory: openWithSystem,
    readClipboard,
  }
}
