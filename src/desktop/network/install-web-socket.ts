import type { PageIpc } from '../page-ipc.ts'

/**
 * Runs in the wallet's page as text: it may use nothing from outside itself. It puts what the wallet uses
 * of `WebSocket` in the place of the browser's own. Only texts are carried.
 */
export function installWebSocket(ipc: PageIpc): void {
  type Listener = ((event: Event) => void) | null

  const sockets = new Map<string, Socket>()

  class Socket extends EventTarget {
    static readonly CONNECTING = 0
    static readonly OPEN = 1
    static readonly CLOSING = 2
    static readonly CLOSED = 3

    readonly id = crypto.randomUUID()
    readyState: number = Socket.CONNECTING
    onopen: Listener = null
    onmessage: Listener = null
    onerror: Listener = null
    onclose: Listener = null

    constructor(address: string) {
      super()
      for (const type of ['open', 'message', 'error', 'close'] as const) {
        this.addEventListener(type, event => this[`on${type}`]?.(event))
      }
      sockets.set(this.id, this)
      ipc.invoke('socket:open', this.id, address)
    }

    send(text: string) {
      ipc.invoke('socket:send', this.id, text)
    }

    close(code?: number, reason?: string) {
      if (this.readyState >= Socket.CLOSING) return
      this.readyState = Socket.CLOSING
      ipc.invoke('socket:close', this.id, code, reason)
    }
  }

  ipc.on('socket:event', (id, type, fields) => {
    const socket = sockets.get(id as string)
    // Once it closes, what was still on its way no longer counts.
    if (!socket || (socket.readyState === Socket.CLOSING && type !== 'close')) return
    if (type === 'open') socket.readyState = Socket.OPEN
    if (type === 'close') {
      socket.readyState = Socket.CLOSED
      sockets.delete(socket.id)
    }
    socket.dispatchEvent(Object.assign(new Event(type as string), fields))
  })

  Object.defineProperty(globalThis, 'WebSocket', { value: Socket, configurable: true })
}
