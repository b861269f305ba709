import { JSONRPCClient, JSONRPCServer } from 'json-rpc-2.0'
import { expect, test, vi } from 'vitest'
import { testManifest } from '../testing/test-manifest.ts'
import type { WalletApiTransport } from '../types/json-rpc.ts'
import { AppPage } from './app-page.ts'
import { JsonRpcNode } from './json-rpc-node.ts'
import { WalletApiServer, wrapCustomHandler } from './wallet-api-server.ts'

const logger = { log: vi.fn(), warn: vi.fn(), debug: vi.fn(), error: vi.fn() }

/** Both ends write to what the other reads. */
function makeTransport(hear: (message: unknown) => void): WalletApiTransport {
  const send = async (message: unknown) => hear(JSON.parse(JSON.stringify(message)))
  return { connect() {}, disconnect() {}, send, onMessage: undefined }
}

function makeServer(hear: (message: unknown) => void = () => {}) {
  const transport = makeTransport(hear)
  const custom = {
    subtract: wrapCustomHandler<[number, number]>(([a, b] = [0, 0]) => a - b),
    wait: wrapCustomHandler(() => new Promise(() => {})),
    nothing: wrapCustomHandler(() => undefined),
    fail: wrapCustomHandler(() => {
      throw Object.assign(new TypeError('no'), { accountId: 'secret' })
    }),
  }
  const server = new WalletApiServer(
    transport,
    { page: new AppPage(testManifest) },
    logger,
    custom,
  ).setPermissions({ methodIds: Object.keys(custom) })
  return { server, transport }
}

// Those of the JSON-RPC 2.0 specification. It takes no batches, so a batch is an invalid request.
test.each([
  [
    { jsonrpc: '2.0', method: 'subtract', params: [42, 23], id: 1 },
    { jsonrpc: '2.0', result: 19, id: 1 },
  ],
  [
    { jsonrpc: '2.0', method: 'subtract', params: [23, 42], id: 2 },
    { jsonrpc: '2.0', result: -19, id: 2 },
  ],
  [{ jsonrpc: '2.0', method: 'update', params: [1, 2, 3, 4, 5] }, undefined],
  [{ jsonrpc: '2.0', method: 'foobar' }, undefined],
  [
    { jsonrpc: '2.0', method: 'foobar', id: '1' },
    { code: -32601, id: '1' },
  ],
  [new SyntaxError('Unexpected token'), { code: -32700, id: null }],
  [
    { jsonrpc: '2.0', method: 1, params: 'bar' },
    { code: -32600, id: null },
  ],
  [[], { code: -32600, id: null }],
  [[1], { code: -32600, id: null }],
  [
    { jsonrpc: '2.0', method: 'nothing', id: 3 },
    { jsonrpc: '2.0', result: null, id: 3 },
  ],
])('%j', async (message, answer) => {
  const heard: unknown[] = []
  const { transport } = makeServer(message => heard.push(message))
  transport.onMessage?.(message)
  await new Promise(resolve => setTimeout(resolve))
  const { code, id } = { code: undefined, id: undefined, ...answer }
  const error = { jsonrpc: '2.0', id, error: expect.objectContaining({ code }) }
  expect(heard).toEqual(answer ? [code ? error : answer] : [])
})

test('an error tells its name and message and nothing else', async () => {
  const client = new JSONRPCClient(request => transport.onMessage?.(request))
  const { transport } = makeServer(message => client.receive(message as never))
  await expect(client.request('fail', {})).rejects.toMatchObject({
    code: -32000,
    message: 'no',
    data: { code: 'TypeError' },
  })
})

test('an app that asks without end has to wait', async () => {
  const client = new JSONRPCClient(request => transport.onMessage?.(request))
  const { server, transport } = makeServer(message => client.receive(message as never))
  for (let count = 0; count < 200; count++) void client.request('wait', {})
  await expect(client.request('subtract', [2, 1])).rejects.toThrow('busy')
  server.setCustomHandlers({ other: wrapCustomHandler(() => 1) })
  await expect(client.request('subtract', [2, 1])).rejects.toThrow('method not found')
  await expect(client.request('other', [])).rejects.toThrow('permission denied')
  await expect(server.sendMessage('other')).rejects.toThrow('permission denied')
})

test('a node asks another peer, and gets its result or its error', async () => {
  const peer = new JSONRPCServer()
  peer.addMethod('echo', params => params)
  const transport = makeTransport(async message => {
    transport.onMessage?.(await peer.receive(message as never))
  })
  const node = new JsonRpcNode(transport)
  expect(await Promise.all([node.request('echo', { a: 1 }), node.request('echo', [2])])).toEqual([
    { a: 1 },
    [2],
  ])
  await expect(node.request('constructor')).rejects.toMatchObject({ code: -32601 })
})
