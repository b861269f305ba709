import { useEnv } from '#core/env/use-env.ts'
import { DebugOverlayStyles } from '#renderer/devtools/overlay-panels/debug-overlay-styles.tsx'

export const Overlay = () => useEnv('PLAYWRIGHT_RUN') && <DebugOverlayStyles.StillPage />
