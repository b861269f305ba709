import { useEffect } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { getWindowBridge } from './window-bridge.ts'

/** For as long as something on the screen or the device goes on without the user. */
export function useKeepScreenAwake(isActive: boolean): void {
  useEffect(() => {
    if (!isActive) return
    let end = () => {}
    const ended = new Promise<void>(resolve => {
      end = resolve
    })
    void keepAwakeUntil(ended)
    return end
  }, [isActive])
}

/** Also releases a hold that is granted only after the end. */
async function keepAwakeUntil(ended: Promise<void>): Promise<void> {
  const { power } = getWindowBridge()
  try {
    const hold = await power.keepScreenAwake()
    await ended
    await power.release(hold)
  } catch (error) {
    appLogger.warn('the screen cannot be kept awake', error)
  }
}
