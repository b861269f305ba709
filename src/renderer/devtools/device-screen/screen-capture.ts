import { toError } from '#core/errors/typed-error.ts'
import type { MockDeviceRecord } from '#device/transports/mock-server-client.ts'
import type { DeviceScreenApi } from './device-screen-api.ts'

export type ScreenInput = Pick<DeviceScreenApi, 'pressButton' | 'touch'>

export type DeviceScreenState =
  | { kind: 'loading' }
  /** `src` is an object address of the last screenshot. */
  | { kind: 'image'; src: string }
  | { kind: 'error'; message: string }
  | { kind: 'os-info'; device: MockDeviceRecord }

/** Milliseconds. */
const PICTURE_INTERVAL = 500
const IDLE_INTERVAL = 2000
const FORGIVEN_FAILURES = 3

/** Shows the device's screen until `stop` is called; what arrives later is dropped. */
export function startScreenCapture(
  api: DeviceScreenApi,
  show: (state: DeviceScreenState) => void,
): { input: ScreenInput; stop(): void } {
  let state: DeviceScreenState = { kind: 'loading' }
  let failures = 0
  let isCapturing = false
  let isStopped = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function release(): void {
    if (state.kind === 'image') URL.revokeObjectURL(state.src)
  }

  function change(next: DeviceScreenState): void {
    release()
    state = next
    show(next)
  }

  /** A picture stays for a while: the next request may well succeed. */
  function fail(error: unknown): void {
    if (isStopped) return
    failures++
    if (state.kind === 'image' && failures <= FORGIVEN_FAILURES) return
    change({ kind: 'error', message: toError(error).message })
  }

  async function capture(): Promise<void> {
    if (isCapturing || isStopped) return
    isCapturing = true
    try {
      const picture = await api.screenshot()
      const next = picture ? undefined : await api.idle()
      if (isStopped) return
      failures = 0
      if (picture) change({ kind: 'image', src: URL.createObjectURL(picture) })
      else if (next) change(next)
    } catch (error) {
      fail(error)
    } finally {
      isCapturing = false
    }
  }

  async function loop(): Promise<void> {
    if (!document.hidden) await capture()
    if (isStopped) return
    timer = setTimeout(loop, state.kind === 'image' ? PICTURE_INTERVAL : IDLE_INTERVAL)
  }

  const thenCapture =
    <Inputs extends unknown[]>(act: (...inputs: Inputs) => Promise<void>) =>
    async (...inputs: Inputs) => {
      try {
        await act(...inputs)
        await capture()
      } catch (error) {
        fail(error)
      }
    }

  show(state)
  void loop()
  return {
    input: { pressButton: thenCapture(api.pressButton), touch: thenCapture(api.touch) },
    stop() {
      isStopped = true
      clearTimeout(timer)
      release()
    },
  }
}
