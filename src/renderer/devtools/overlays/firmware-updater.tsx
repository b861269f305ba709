import { FirmwareUpdaterDebugPanel } from '#renderer/devtools/overlay-panels/firmware-updater-debug-panel.tsx'
import { useShownOverlays } from '#renderer/devtools/overlay-panels/shown-overlays.ts'

export const Overlay = () =>
  useShownOverlays().includes('firmware') && <FirmwareUpdaterDebugPanel />
