import { PrefixedConsoleLogger, type WalletApiLogger } from '../transports/loggers.ts'
import type { JsonRpcRequest, WalletApiTransport } from '../types/json-rpc.ts'
import type { AppPage } from './app-page.ts'
import { JsonRpcNode, methodNotFound } from './json-rpc-node.ts'
import { defaultRequestHandlers, type WalletApiWalletHandlers } from './method-table.ts'
import { busy, permissionDenied } from './rpc-errors.ts'

/** An app that asks for more at a time does not wait for answers. */
const MOST_OPEN_REQUESTS = 200

export type WalletApiContext = { config: WalletApiConfig }
type WalletApiConfig = {
  /** The page that asks, and its app. */
  page: AppPage
}
type WalletApiPermissions = { methodIds: ReadonlySet<string> }

export type WalletApiRequestHandler = (
  request: JsonRpcRequest,
  context: WalletApiContext,
  walletHandlers: WalletApiWalletHandlers,
) => unknown

export type WalletApiRequestHandlers = Record<string, WalletApiRequestHandler>

/** Answers one embedded app, as far as the app is permitted to ask. */
export class WalletApiServer extends JsonRpcNode<WalletApiRequestHandler> {
  readonly logger: WalletApiLogger
  walletContext: WalletApiContext
  walletHandlers: WalletApiWalletHandlers = {}
  permissions: WalletApiPermissions = { methodIds: new Set() }
  private openRequests = 0

  constructor(
    transport: WalletApiTransport,
    config: WalletApiConfig,
    logger: WalletApiLogger = new PrefixedConsoleLogger('WalletApiServer'),
    customHandlers: WalletApiRequestHandlers = {},
  ) {
    super(transport, { ...defaultRequestHandlers, ...customHandlers })
    this.walletContext = { config }
    this.logger = logger
  }

  setPermissions({ methodIds }: { methodIds: Iterable<string> }): this {
    this.permissions = { methodIds: new Set(methodIds) }
    return this
  }

  setConfig(config: WalletApiConfig): void {
    this.walletContext = { config }
  }

  setHandler<Id extends keyof WalletApiWalletHandlers>(
    methodId: Id,
    handler: WalletApiWalletHandlers[Id],
  ): this {
    this.walletHandlers = { ...this.walletHandlers, [methodId]: handler }
    return this
  }

  setHandlers(handlers: WalletApiWalletHandlers): this {
    this.walletHandlers = handlers
    return this
  }

  setCustomHandlers(customHandlers: WalletApiRequestHandlers): void {
    this.requestHandlers = { ...defaultRequestHandlers, ...customHandlers }
  }

  /** Tells the app something that it did not ask. */
  async sendMessage(methodId: string, params?: unknown): Promise<void> {
    if (!this.permissions.methodIds.has(methodId)) throw permissionDenied(methodId)
    return this.notify(methodId, params)
  }

  override async onRequest(request: JsonRpcRequest): Promise<unknown> {
    const { method } = request
    const handler = this.findHandler(method)
    if (!handler) {
      this.logger.error(`no request handler found for methodId ${method}`)
      throw methodNotFound(method)
    }
    if (!this.permissions.methodIds.has(method)) throw permissionDenied(method)
    if (this.openRequests >= MOST_OPEN_REQUESTS) throw busy()
    this.openRequests++
    try {
      return await handler(request, this.walletContext, this.walletHandlers)
    } finally {
      this.openRequests--
    }
  }
}

/** A method without a schema: its function checks the params itself. */
export function wrapCustomHandler<Params>(
  answer: (params: Params | undefined) => unknown,
): WalletApiRequestHandler {
  return ({ params }) => answer(params as Params | undefined)
}
