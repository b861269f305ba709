import { afterEach, expect, test, vi } from 'vitest'
import { WebSocket as Peer, WebSocketServer } from 'ws'
import type { JsonRpcRequest } from '../types/json-rpc.ts'
import { WebSocketJsonRpcTransport } from './web-socket-transport.ts'

/** Node 20 has none. In a browser, an error that nobody listens to is only an event. */
class BrowserSocket extends Peer {
  constructor(url: string) {
    super(url)
    this.onerror = () => {}
  }
}
vi.stubGlobal('WebSocket', BrowserSocket)

const request: JsonRpcRequest = { jsonrpc: '2.0', id: 1, method: 'a' }

let server: WebSocketServer
afterEach(() => server?.close())

async function startPeer(greet: (peer: Peer) => void): Promise<string> {
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' })
  server.on('connection', greet)
  await new Promise(resolve => server.once('listening', resolve))
  return `ws://127.0.0.1:${(server.address() as { port: number }).port}`
}

test('all who send share a socket, and after a closed one there is another', async () => {
  const heard: string[] = []
  const url = await startPeer(peer => {
    heard.push('connection')
    peer.on('message', text => {
      heard.push(String(text))
      peer.send('no JSON')
      peer.send('{"result":1}')
    })
  })
  const transport = new WebSocketJsonRpcTransport(url, { logger: vi.fn(), reconnect: true })
  const messages: unknown[] = []
  transport.on('message', message => messages.push(message))
  await Promise.all([transport.send(request), transport.send(request)])
  await vi.waitFor(() => expect(messages).toEqual([{ result: 1 }, { result: 1 }]))
  transport.close()
  await transport.send(request)
  await vi.waitFor(() => expect(messages).toHaveLength(3))
  const text = JSON.stringify(request)
  expect(heard).toEqual(['connection', text, text, 'connection', text])
  transport.close()
})

test('a broken connection is tried again so many times, and never after it was closed', async () => {
  let connections = 0
  const url = await startPeer(peer => {
    connections++
    peer.terminate()
  })
  const options = { logger: vi.fn(), reconnect: true, reconnectMaxAttempts: 2, reconnectDelay: 20 }
  // Nobody listens there. A connection that opens would begin the count anew.
  const lost = new WebSocketJsonRpcTransport(url.replace(/\d+$/, '1'), options)
  const events: string[] = []
  lost.on('connecting', () => events.push('connecting'))
  lost.on('reconnecting', () => events.push('reconnecting'))
  await expect(lost.connect()).rejects.toThrow('Max reconnect attempts reached (2)')
  expect(events).toEqual(['connecting', 'reconnecting', 'reconnecting'])

  const transport = new WebSocketJsonRpcTransport(url, { ...options, reconnectDelay: 50 })
  const disconnected = new Promise(resolve => transport.on('disconnected', resolve))
  transport.connect().catch(() => undefined)
  await disconnected
  transport.close()
  await new Promise(resolve => setTimeout(resolve, 150))
  expect(connections).toBe(1)
})
