import { firstValueFrom } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import { getEnv, setEnv } from '#core/env/env.ts'
import { listen } from '#sandbox/http/listen.ts'
import { bootstrapMockServerTransport } from './mock-server-transport.ts'
import type { Transport } from './transport.ts'

afterEach(() => {
  vi.unstubAllGlobals()
  setEnv('MOCK_SERVER_TRANSPORT', false)
  setEnv('MOCK_SERVER_URL', '')
  setEnv('BASE_SOCKET_URL', '')
})

const rememberSwitch = (value: string) => vi.stubGlobal('localStorage', { getItem: () => value })

test('the remembered switch brings the devices of the mock device server', async () => {
  const answers: Record<string, unknown> = {
    '/auth': { token: 'secret' },
    '/devices': [
      { id: 'a', device_type: 'tavro' },
      { id: 'b', device_type: 'toaster' },
    ],
    '/devices/a/apdu': { response: '079000' },
  }
  const server = await listen(request => {
    const { pathname } = new URL(request.url)
    const isSignedIn = request.headers.get('authorization') === 'Bearer secret'
    return Response.json(answers[pathname], {
      status: isSignedIn || pathname === '/auth' ? 200 : 401,
    })
  })
  setEnv('MOCK_SERVER_URL', `http://127.0.0.1:${server.port}`)
  rememberSwitch('1')
  const transports: Transport[] = []
  await bootstrapMockServerTransport({ addTransport: transport => transports.push(transport) })
  expect(getEnv('BASE_SOCKET_URL')).toBe(`ws://127.0.0.1:${server.port}`)

  const [transport] = transports as [Transport]
  const devices = await firstValueFrom(transport.listenToAvailableDevices())
  expect(devices).toMatchObject([{ id: 'a', modelId: 'tavro' }])
  const connection = await transport.connect(devices[0] as (typeof devices)[0], () => {})
  expect(await connection.exchange(Uint8Array.of(1))).toMatchObject({
    data: { data: Uint8Array.of(7) },
  })
  await connection.close()
  await server.stop()
})

test('switched off or out of reach it leaves the wallet as it is', async () => {
  const addTransport = vi.fn()
  setEnv('BASE_SOCKET_URL', 'wss://manager.test')
  rememberSwitch('0')
  expect(await bootstrapMockServerTransport({ addTransport })).toBeUndefined()

  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  setEnv('MOCK_SERVER_URL', 'http://127.0.0.1:1')
  rememberSwitch('1')
  expect(await bootstrapMockServerTransport({ addTransport })).toBeUndefined()
  expect(warn.mock.calls[0]?.[0]).toBe('Failed to bootstrap mock server transport')
  expect(addTransport).not.toHaveBeenCalled()
  expect(getEnv('BASE_SOCKET_URL')).toBe('wss://manager.test')
})
