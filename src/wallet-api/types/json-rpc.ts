/** JSON-RPC 2.0. Only a request has an id, and only a request is answered. */
export type JsonRpcId = string | number | null

export type JsonRpcRequest = { jsonrpc: '2.0'; id: JsonRpcId; method: string; params?: unknown }
export type JsonRpcNotification = Omit<JsonRpcRequest, 'id'>
export type JsonRpcErrorObject = { code: number; message: string; data?: unknown }
export type JsonRpcResponse = { jsonrpc: '2.0'; id: JsonRpcId } & (
  | { result: unknown }
  | { error: JsonRpcErrorObject }
)
export type JsonRpcMessage = JsonRpcRequest | JsonRpcNotification | JsonRpcResponse

/** Carries messages between an embedded app and the wallet. */
export type WalletApiTransport = {
  connect(): void
  disconnect(): void
  send(message: JsonRpcMessage): Promise<void>
  /** Gets whatever came, parsed; an `Error` for a text that is no JSON. */
  onMessage: ((message: unknown) => void) | undefined
}
