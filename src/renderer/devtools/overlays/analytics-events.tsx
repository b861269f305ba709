import { AnalyticsEventConsole } from '#renderer/devtools/overlay-panels/analytics-event-console.tsx'
import { useShownOverlays } from '#renderer/devtools/overlay-panels/shown-overlays.ts'

export const Overlay = () => useShownOverlays().includes('events') && <AnalyticsEventConsole />
