import type { WebSocket } from 'undici'
import { WALLET_ORIGIN } from '../wallet-origin.ts'
import { thisMachine } from './proxy.ts'

type Send = (channel: string, ...args: unknown[]) => void
type Tell = (type: string, fields?: object) => void

/** Characters that one connection may bring: many times what a device's firmware has. */
const MOST_RECEIVED = 100_000_000
/** What the shortest message costs on its way to the page, in characters. */
const ENVELOPE = 1000

export type WebSockets = {
  handle(channel: string, args: unknown[]): Promise<unknown>
  closeAll(): void
}

/**
 * The connections behind the page's `WebSocket`. They go through the user's proxies, of which the
 * browser knows neither the password nor the certificate.
 */
export function createWebSockets(send: Send): WebSockets {
  /** Those that cannot be opened have none. */
  const sockets = new Map<string, Promise<WebSocket | undefined>>()

  const open = (id: string, address: string) => {
    const tell: Tell = (type, fields) => {
      // The page that opened it may be gone.
      if (sockets.get(id) !== opening) return
      if (type === 'close') sockets.delete(id)
      send('socket:event', id, type, fields)
    }
    const opening = connect(address, tell).catch(error => {
      console.warn(`A connection cannot be opened: ${error.message}`)
      tell('error')
      tell('close', { wasClean: false })
      return undefined
    })
    sockets.set(id, opening)
  }

  const calls: Record<string, (...args: never[]) => unknown> = {
    'socket:open': open,
    'socket:send': async (id: string, text: string) => (await sockets.get(id))?.send(text),
    'socket:close': async (id: string, code?: number, reason?: string) =>
      (await sockets.get(id))?.close(code, reason),
  }

  return {
    handle: async (channel, args) => calls[channel]?.(...(args as never[])),
    closeAll: () => {
      const all = [...sockets.values()]
      sockets.clear()
      for (const opening of all) opening.then(socket => socket?.close())
    },
  }
}

async function connect(address: string, tell: Tell): Promise<WebSocket> {
  const { protocol, hostname } = new URL(address)
  if (protocol !== 'wss:' && !thisMachine.includes(hostname)) {
    throw new Error('only wss leads to other machines')
  }
  const { Agent, getGlobalDispatcher, WebSocket } = await import('undici') // no start waits for it
  const current = getGlobalDispatcher()
  // The one that Node brings takes a single message of any size.
  const dispatcher = 'webSocketOptions' in current ? current : new Agent()
  const socket = new WebSocket(address, { headers: { origin: WALLET_ORIGIN }, dispatcher })
  socket.addEventListener('open', () => tell('open'))
  let received = 0
  socket.addEventListener('message', ({ data }) => {
    received += ENVELOPE + String(data).length
    // A flood would pile up here, and hold up all that the page asks for.
    if (received > MOST_RECEIVED) socket.close()
    else tell('message', { data })
  })
  socket.addEventListener('error', () => tell('error'))
  socket.addEventListener('close', ({ code, reason, wasClean }) =>
    tell('close', { code, reason, wasClean }),
  )
  return socket
}
