import { spawn } from 'node:child_process'
import type { DesktopWindow } from '#desktop/desktop-shell.ts'

export type AppControl = {
  reload(): Promise<void>
  relaunch(): Promise<void>
  quit(): Promise<void>
  /** To call once everything has ended. */
  startAgainIfAsked(): void
}

/** The application lives as long as its window. */
export function createAppControl(window: Promise<DesktopWindow>): AppControl {
  let isRelaunching = false
  return {
    reload: async () => (await window).reload(),
    relaunch: async () => {
      isRelaunching = true
      await (await window).close()
    },
    quit: async () => (await window).close(),
    startAgainIfAsked() {
      if (!isRelaunching) return
      const args = [...process.execArgv, ...process.argv.slice(1)]
      spawn(process.execPath, args, { detached: true, stdio: 'inherit' }).unref()
    },
  }
}
