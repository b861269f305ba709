import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setEnvValue } from '#core/env/env.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import { installAppStep } from './install-app.ts'
import { ManagerApiClient } from './manager-api.ts'

const device = { targetId: 1, version: '2.3.0' }

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  setNetworkConfig({ pausesServices: false })
})

test('whoever tries again asks the service, however often it has failed', async () => {
  setNetworkConfig({ pausesServices: true })
  const fetch = vi.fn(async () => new Response('', { status: 503 }))
  vi.stubGlobal('fetch', fetch)
  const ask = async (time: number) => {
    const asking = new ManagerApiClient('https://manager.test').listApps(device).catch(() => 'away')
    await vi.advanceTimersByTimeAsync(time)
    return asking
  }
  expect(await ask(5000)).toBe('away')
  expect(await ask(10)).toBe('away')
  fetch.mockImplementation(async () => Response.json({ apps: [] }))
  expect(await ask(10)).toEqual([])
})

test('an installation says soon that the service is silent', async () => {
  const close = vi.fn()
  vi.stubGlobal(
    'WebSocket',
    class extends EventTarget {
      static OPEN = 1
      static CLOSED = 3
      readyState = 0
      close = close
    },
  )
  setEnvValue('BASE_SOCKET_URL', 'wss://manager.test')
  const transport = { exchange: async () => new Uint8Array() }
  const failed = vi.fn()
  installAppStep({ transport, device }, 'Bitcoin').subscribe({ error: failed })
  await vi.advanceTimersByTimeAsync(31_000)
  expect(failed.mock.lastCall?.[0]).toMatchObject({ name: 'ManagerServiceFailed' })
  expect(close).toHaveBeenCalledOnce()
})
