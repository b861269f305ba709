type Listener = (value: unknown) => void
type RpcMessage = {
  id?: number
  method?: string
  params?: unknown
  result?: unknown
  error?: { code: number; message: string; data?: unknown }
}

/**
 * Puts an Ethereum provider (EIP-1193) on the page and gives the hook to call once the page has
 * loaded. Travels as text: it may use nothing from outside itself.
 *
 * `post` takes JSON-RPC requests to the wallet. The wallet answers with window messages; a message
 * with a method, such as "accountsChanged", becomes an event.
 */
export function installEthereumProvider(post: (message: string) => void): () => void {
  const waiting = new Map<number, { resolve: Listener; reject: Listener }>()
  const listeners = new Map<string, Set<Listener>>()
  let lastId = 0

  const provider = {
    request: ({ method, params = [] }: { method: string; params?: unknown }) =>
      new Promise<unknown>((resolve, reject) => {
        const id = ++lastId
        waiting.set(id, { resolve, reject })
        post(JSON.stringify({ jsonrpc: '2.0', id, method, params }))
      }),
    on(event: string, listener: Listener) {
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener))
      return provider
    },
    removeListener(event: string, listener: Listener) {
      listeners.get(event)?.delete(listener)
      return provider
    },
  }

  const receive = ({ id, method, params, result, error }: RpcMessage) => {
    if (method !== undefined) {
      for (const listener of [...(listeners.get(method) ?? [])]) listener(params)
      return
    }
    const request = waiting.get(id ?? 0)
    waiting.delete(id ?? 0)
    if (error) request?.reject(Object.assign(new Error(error.message), error))
    else request?.resolve(result)
  }

  window.addEventListener('message', ({ source, data }) => {
    if (source !== window.parent || typeof data !== 'string') return
    let message: RpcMessage & { jsonrpc?: string }
    try {
      message = JSON.parse(data)
    } catch {
      return // other messages of the wallet are none of the provider's
    }
    if (message?.jsonrpc === '2.0') receive(message)
  })

  Object.defineProperty(window, 'ethereum', { value: provider, configurable: true, writable: true })

  return () => window.dispatchEvent(new Event('ethereum#initialized'))
}
