import { log } from '#core/log/log.ts'
import type {
  JsonRpcErrorObject,
  JsonRpcId,
  JsonRpcRequest,
  WalletApiTransport,
} from '../types/json-rpc.ts'
import { JsonRpcError, RpcErrorCode, toErrorObject } from './rpc-errors.ts'

type Waiting = { resolve(result: unknown): void; reject(error: Error): void }

/**
 * One end of a conversation in JSON-RPC 2.0: the wallet's, or as it is that of an embedded app.
 * It takes no batches: thousands of requests would fit into one message.
 */
export class JsonRpcNode<Handler = (request: JsonRpcRequest) => unknown> {
  /** By method id. */
  protected requestHandlers: Record<string, Handler>
  private readonly transport: WalletApiTransport
  private readonly waiting = new Map<unknown, Waiting>()
  private lastId = 0

  constructor(transport: WalletApiTransport, requestHandlers: Record<string, Handler> = {}) {
    this.transport = transport
    this.requestHandlers = requestHandlers
    transport.onMessage = message => this.receive(message)
  }

  request(method: string, params?: unknown): Promise<unknown> {
    const id = ++this.lastId
    return new Promise((resolve, reject) => {
      this.waiting.set(id, { resolve, reject })
      this.transport.send({ jsonrpc: '2.0', id, method, params }).catch(error => {
        this.waiting.delete(id)
        reject(error)
      })
    })
  }

  notify(method: string, params?: unknown): Promise<void> {
    return this.transport.send({ jsonrpc: '2.0', method, params })
  }

  /** What it returns or throws goes back as the answer. */
  onRequest(request: JsonRpcRequest): unknown {
    const handler = this.findHandler(request.method)
    if (!handler) throw methodNotFound(request.method)
    return (handler as (request: JsonRpcRequest) => unknown)(request)
  }

  /** Method ids come from the other side: "constructor" is none. */
  protected findHandler(method: string): Handler | undefined {
    return Object.hasOwn(this.requestHandlers, method) ? this.requestHandlers[method] : undefined
  }

  private receive(message: unknown): void {
    if (message instanceof Error) {
      this.fail(null, { code: RpcErrorCode.PARSE_ERROR, message: 'Parse error' })
    } else if (isRequest(message)) void this.answer(message)
    else if (isResponse(message)) this.settle(message)
    else if (!isNotification(message)) {
      this.fail(null, { code: RpcErrorCode.INVALID_REQUEST, message: 'Invalid Request' })
    }
  }

  private async answer(request: JsonRpcRequest): Promise<void> {
    const { id } = request
    try {
      // An answer without a result would be none.
      const result = (await this.onRequest(request)) ?? null
      await this.transport.send({ jsonrpc: '2.0', id, result })
    } catch (error) {
      this.fail(id, toErrorObject(error))
    }
  }

  private settle({ id, result, error }: Response): void {
    const request = this.waiting.get(id)
    this.waiting.delete(id)
    if (!error) request?.resolve(result)
    else
      request?.reject(
        new JsonRpcError(String(error.message), { code: error.code, data: error.data }),
      )
  }

  private fail(id: JsonRpcId, error: JsonRpcErrorObject): void {
    this.transport.send({ jsonrpc: '2.0', id, error }).catch(reason => {
      log('wallet-api', 'an answer was not sent', { reason: String(reason) })
    })
  }
}

export function methodNotFound(method: string): Error {
  // Libraries of dapps look for these words, to go on without the method.
  const message = `method not found: the method ${method} does not exist`
  return new JsonRpcError(message, { code: RpcErrorCode.METHOD_NOT_FOUND })
}

type Message = Record<string, unknown>
type Response = { id: unknown; result?: unknown; error?: JsonRpcErrorObject }

function isRequest(message: unknown): message is JsonRpcRequest {
  return isCall(message) && Object.hasOwn(message, 'id') && isId(message.id)
}

function isNotification(message: unknown): boolean {
  return isCall(message) && !Object.hasOwn(message, 'id')
}

function isResponse(message: unknown): message is Response {
  if (!isMessage(message) || Object.hasOwn(message, 'method')) return false
  const { error } = message
  return Object.hasOwn(message, 'result') || (typeof error === 'object' && error !== null)
}

function isCall(message: unknown): message is Message {
  if (!isMessage(message) || typeof message.method !== 'string') return false
  return message.params === undefined || typeof message.params === 'object'
}

function isMessage(message: unknown): message is Message {
  return typeof message === 'object' && message !== null && (message as Message).jsonrpc === '2.0'
}

function isId(id: unknown): boolean {
  return id === null || typeof id === 'string' || typeof id === 'number'
}
