import type { SaveOutcome } from '#bridge-scripts/ipc-channels.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'

/** Asks where to save what this element shows. Nothing may lie over it. */
export async function saveRequestPicture(
  element: HTMLElement,
  { ticker, title }: { ticker: string; title: string },
): Promise<SaveOutcome> {
  const { files } = getWindowBridge()
  try {
    element.scrollIntoView({ block: 'nearest' })
    const { x, y, width, height } = element.getBoundingClientRect()
    const picture = await files.takePicture({ x, y, width, height })
    const outcome = await files.savePng(
      {
        title,
        defaultPath: `taliso-request-${toFileName(ticker) || 'card'}.png`,
        filters: [{ name: 'PNG Image', extensions: ['png'] }],
      },
      picture,
    )
    if (outcome === 'failed') appLogger.error('Could not write the Pay request card PNG')
    return outcome
  } catch (error) {
    appLogger.error('Could not make the Pay request card PNG', undefined, error)
    return 'failed'
  }
}

/** A token may be called anything, but it names no folder. */
export const toFileName = (ticker: string): string => ticker.replace(/[\p{C}<>:"/\\|?*]+/gu, '-')
