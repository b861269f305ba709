import { FirmwareUpdaterDebugPanel } from '../overlay-panels/firmware-updater-debug-panel.tsx'
import { useShownOverlays } from '../overlay-panels/shown-overlays.ts'

export const Overlay = () =>
  useShownOverlays().includes('firmware') && <FirmwareUpdaterDebugPanel />
