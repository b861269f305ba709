import { delay } from '#core/async/retry.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'

const REFRESH_INTERVAL = 1000
const SLOW_REFRESH_INTERVAL = 2000

type Refresher = {
  modelId: DeviceModelId
  /** Nobody uses the device or waits for it. */
  isIdle(): boolean
  ping(): Promise<unknown>
}

/** Notices what happens on the device while nobody talks to it: a lock, an app opened by hand. */
export function startSessionRefresher({ modelId, isIdle, ping }: Refresher): () => void {
  let stopped = false
  void keepRefreshing()
  return () => {
    stopped = true
  }

  async function keepRefreshing(): Promise<void> {
    while (true) {
      await delay(modelId === 'pelloA' ? SLOW_REFRESH_INTERVAL : REFRESH_INTERVAL)
      if (stopped) return
      if (isIdle()) await ping()
    }
  }
}
