import type { WindowBridge } from '#bridge-scripts/window-bridge.ts'

/** The page takes only types from the bridge scripts: these fail to compile when one side moves on. */
const VERSION: WindowBridge['version'] = 8
const BOOTSTRAP_VERSION: WindowBridge['bootstrap']['version'] = 2

/** The only way to the main process. Throws when the page and the main process do not match. */
export function getWindowBridge(): WindowBridge {
  const bridge: WindowBridge | undefined = globalThis.window?.zvk
  if (!bridge) {
    throw new Error(
      'window.zvk is missing — the preload script did not run. Check webPreferences.preload.',
    )
  }
  if (bridge.version !== VERSION) {
    throw new Error(
      `Preload/renderer version mismatch: bridge is v${bridge.version}, renderer expects v${VERSION}. Rebuild the app.`,
    )
  }
  if (bridge.bootstrap?.version !== BOOTSTRAP_VERSION) {
    throw new Error(
      `Main/renderer version mismatch: bootstrap is v${bridge.bootstrap?.version}, renderer expects v${BOOTSTRAP_VERSION}. Rebuild the app.`,
    )
  }
  return bridge
}
