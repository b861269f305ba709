import type { JsonRpcMessage } from '../types/json-rpc.ts'
import { logWebSocket } from './loggers.ts'

type EventName = 'connecting' | 'reconnecting' | 'connected' | 'message' | 'disconnected'
type Listener = (message?: unknown) => void

type Options = {
  logger?: typeof logWebSocket
  /** After a connection that broke, not after one that was closed. */
  reconnect?: boolean
  /** In a row. */
  reconnectMaxAttempts?: number
  /** Milliseconds. */
  reconnectDelay?: number
}

type Attempt = { resolve(socket: WebSocket): void; reject(reason?: unknown): void }

/** Carries JSON over one socket, which all who send at the same time share. */
export class WebSocketJsonRpcTransport {
  readonly url: string
  readonly reconnect: boolean
  readonly reconnectMaxAttempts: number
  readonly reconnectDelay: number
  reconnectAttempts = 0
  ws: WebSocket | undefined
  private readonly logger: typeof logWebSocket
  private connection: Promise<WebSocket> | undefined
  private cancelReconnection: (() => void) | undefined
  private readonly listeners = new Map<EventName, Set<Listener>>()

  constructor(url: string, options: Options = {}) {
    this.url = url
    this.logger = options.logger || logWebSocket
    this.reconnect = options.reconnect || false
    this.reconnectMaxAttempts = options.reconnectMaxAttempts || 3
    this.reconnectDelay = options.reconnectDelay || 5000
  }

  /** Gives the way to stop listening. */
  on(event: EventName, listener: Listener): () => void {
    const listeners = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, listeners.add(listener))
    return () => void listeners.delete(listener)
  }

  connect(): Promise<WebSocket> {
    if (this.connection) return this.connection
    const attempt = this.reconnectAttempts
    this.emit(attempt > 0 ? 'reconnecting' : 'connecting')
    this.logger(
      attempt > 0
        ? `reconnecting (${attempt}/${this.reconnectMaxAttempts})`
        : `connecting to ${this.url}`,
    )
    const connection = new Promise<WebSocket>((resolve, reject) => this.open({ resolve, reject }))
    // An address that is none opens no socket, and the next call has to try again.
    if (this.ws) this.connection = connection
    return connection
  }

  async connected(): Promise<WebSocket> {
    return this.ws?.readyState === WebSocket.OPEN ? this.ws : this.connect()
  }

  async send(message: JsonRpcMessage): Promise<void> {
    const socket = await this.connected()
    socket.send(JSON.stringify(message))
    this.logger('sent', message)
  }

  close(): void {
    this.cancelReconnection?.()
    this.reconnectAttempts = 0
    if (this.ws) {
      this.logger('closing')
      this.ws.close(1000, 'terminated')
    }
    this.forget()
  }

  private open(attempt: Attempt): void {
    const socket = new WebSocket(this.url)
    this.ws = socket
    socket.onopen = () => {
      this.emit('connected')
      this.logger('connected')
      this.reconnectAttempts = 0
      attempt.resolve(socket)
    }
    socket.onmessage = ({ data }) => this.receive(data)
    socket.onclose = event => {
      // After `close`, another socket may stand in its place.
      const isLost = this.ws === socket
      if (isLost) this.forget()
      this.logger('disconnected', event)
      this.emit('disconnected')
      if (isLost && this.reconnect && !event.wasClean) this.tryAgain(attempt)
      else attempt.reject()
    }
  }

  private tryAgain({ resolve, reject }: Attempt): void {
    if (this.reconnectAttempts >= this.reconnectMaxAttempts) {
      const message = `Max reconnect attempts reached (${this.reconnectMaxAttempts})`
      this.logger(message)
      this.reconnectAttempts = 0
      reject(new Error(message))
      return
    }
    this.reconnectAttempts++
    this.logger('will reconnect in 5s')
    const timer = setTimeout(() => this.connect().then(resolve, reject), this.reconnectDelay)
    this.cancelReconnection = () => {
      clearTimeout(timer)
      reject()
    }
  }

  private receive(text: unknown): void {
    let message: unknown
    try {
      message = JSON.parse(String(text))
    } catch {
      return // whoever speaks here speaks JSON
    }
    this.emit('message', message)
    this.logger('message', message)
  }

  private forget(): void {
    this.ws = undefined
    this.connection = undefined
  }

  private emit(event: EventName, message?: unknown): void {
    for (const listener of this.listeners.get(event) ?? []) listener(message)
  }
}
