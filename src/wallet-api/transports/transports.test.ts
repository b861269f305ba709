// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import type { JsonRpcNode } from '../server/json-rpc-node.ts'
import type { JsonRpcRequest } from '../types/json-rpc.ts'
import { WalletApiDeviceTransport } from './device-transport.ts'
import { makeRpcErrorObject } from './loggers.ts'
import { WindowMessageTransport } from './window-message-transport.ts'

const logger = { log: vi.fn(), warn: vi.fn(), debug: vi.fn(), error: vi.fn() }
const request: JsonRpcRequest = { jsonrpc: '2.0', id: 1, method: 'a' }

test('an app hears JSON-RPC from other origins, and speaks through the first bridge', async () => {
  const transport = new WindowMessageTransport(window, logger)
  transport.connect()
  const heard = vi.fn()
  transport.onMessage = heard
  const say = (data: unknown, origin = 'https://wallet.test') =>
    window.dispatchEvent(new MessageEvent('message', { data, origin }))
  say(JSON.stringify(request), location.origin)
  say('{"id":1}')
  say(request)
  expect(heard).not.toHaveBeenCalled()
  say(JSON.stringify(request))
  say('{')
  expect(heard.mock.calls).toEqual([[request], [expect.any(SyntaxError)]])
  transport.disconnect()
  say(JSON.stringify(request))
  expect(heard).toHaveBeenCalledTimes(2)

  const bridges = {
    MobileWebviewBridge: { postMessage: vi.fn() },
    WalletWebviewBridge: { postMessage: vi.fn() },
  }
  Object.assign(window, bridges)
  await transport.send(request)
  expect(bridges.MobileWebviewBridge.postMessage).toHaveBeenCalledWith(JSON.stringify(request))
  expect(bridges.WalletWebviewBridge.postMessage).not.toHaveBeenCalled()
})

test('a device client of an app sends its commands through the wallet', async () => {
  const asked: unknown[] = []
  const walletApi = {
    async request(method: string, params: unknown) {
      asked.push([method, params])
      return method === 'device.exchange' ? { responseHex: '01029000' } : { transportId: 'id' }
    },
  } satisfies Pick<JsonRpcNode, 'request'>
  const transport = await WalletApiDeviceTransport.open({ walletApi, transportId: 'id' })
  expect(await transport.send(0xe0, 1, 0, 0)).toEqual(Uint8Array.of(1, 2, 0x90, 0))
  await transport.close()
  expect(asked).toEqual([
    ['device.exchange', { transportId: 'id', apduHex: 'e001000000' }],
    ['device.close', { transportId: 'id' }],
  ])
})

test('the error of a request repeats itself in its data', () => {
  expect(makeRpcErrorObject(4001, 'x', { a: 1 })).toEqual({
    code: 4001,
    message: 'x',
    data: { code: 4001, message: 'x', a: 1 },
  })
})
