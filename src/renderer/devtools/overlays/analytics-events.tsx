import { AnalyticsEventConsole } from '../overlay-panels/analytics-event-console.tsx'
import { useShownOverlays } from '../overlay-panels/shown-overlays.ts'

export const Overlay = () => useShownOverlays().includes('events') && <AnalyticsEventConsole />
