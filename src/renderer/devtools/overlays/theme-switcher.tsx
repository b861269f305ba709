import { useShownOverlays } from '#renderer/devtools/overlay-panels/shown-overlays.ts'
import { ThemeSwitcherOverlay } from '#renderer/devtools/overlay-panels/theme-switcher-overlay.tsx'

export const Overlay = () => useShownOverlays().includes('theme') && <ThemeSwitcherOverlay />
