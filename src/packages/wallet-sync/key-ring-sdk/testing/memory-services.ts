/** A service for tests: a request in, an answer out, all in memory. */
export type MemoryRequest = {
  method: string
  /** Without the base URL. */
  path: string
  query: URLSearchParams
  token: string
  // biome-ignore lint/suspicious/noExplicitAny: each route knows its own body
  body: any
}
/** A promise is an answer that takes its time. */
export type MemoryService = (request: MemoryRequest) => unknown

export class Refusal extends Error {
  readonly status: number
  constructor(message: string, status = 403) {
    super(message)
    this.status = status
  }
}

/** Stands for `fetch`; each service has a host of its own. */
export function fetchFromMemory(services: Record<string, MemoryService>) {
  return async (address: string | URL, init: RequestInit = {}): Promise<Response> => {
    const { host, pathname, searchParams } = new URL(address)
    const token = new Headers(init.headers).get('Authorization')?.replace('Bearer ', '') ?? ''
    const body = init.body ? JSON.parse(String(init.body)) : undefined
    const request = {
      method: init.method ?? 'GET',
      path: pathname,
      query: searchParams,
      token,
      body,
    }
    try {
      const answer = await Promise.race([services[host]?.(request), untilAborted(init.signal)])
      return Response.json(structuredClone(answer ?? {}))
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return Response.json({ message: error.message }, { status: error.status })
    }
  }
}

function untilAborted(signal?: AbortSignal | null): Promise<never> {
  return new Promise((_, reject) => {
    signal?.addEventListener('abort', () => reject(signal.reason))
  })
}
