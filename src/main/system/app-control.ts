import type { DesktopWindow } from '#desktop/desktop-shell.ts'

export type AppControl = {
  reload(): Promise<void>
  relaunch(): Promise<void>
  quit(): Promise<void>
  isRelaunching(): boolean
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
    isRelaunching: () => isRelaunching,
  }
}
