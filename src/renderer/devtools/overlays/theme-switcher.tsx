import { useShownOverlays } from '../overlay-panels/shown-overlays.ts'
import { ThemeSwitcherOverlay } from '../overlay-panels/theme-switcher-overlay.tsx'

export const Overlay = () => useShownOverlays().includes('theme') && <ThemeSwitcherOverlay />
