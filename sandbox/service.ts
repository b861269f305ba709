import type { WebSocket } from 'ws'

/** One outside service. It lives under `/<name>` of the sandbox's address. */
export type SandboxService = {
  name: string
  /** The request's path starts behind the name. Tests call this directly. */
  answer(request: Request): Response | Promise<Response>
  /** Programs that are no browser have no origin. */
  connect?(socket: WebSocket, path: string, origin?: string): void
}

export type Query = Record<string, string | undefined>
type JsonRoute = (query: Query, body: unknown, request: Request) => unknown
export type JsonRoutes = Record<string, JsonRoute>

/**
 * A service whose paths answer with JSON; a `Response` is sent as it is, also when thrown. A path may
 * hold names, as in `/accounts/:address`: their values come with the query. `PUT /accounts` answers
 * only this method, a path alone all of them.
 */
export function jsonService(name: string, routes: JsonRoutes): SandboxService {
  const patterns = Object.entries(routes).map(([path, route]) => ({
    pattern: new RegExp(`^${path.replace(/^\//, '[A-Z]+ /').replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`),
    route,
  }))
  return {
    name,
    answer: async request => {
      const { pathname, searchParams } = new URL(request.url)
      const path = decodeURIComponent(pathname)
      const asked = `${request.method} ${path}`
      const found = patterns.find(({ pattern }) => pattern.test(asked))
      if (!found) return failure(404, `no ${path} here`)
      const names = found.pattern.exec(asked)?.groups
      const query = { ...Object.fromEntries(searchParams), ...names }
      try {
        const answer = await found.route(query, await readBody(request), request)
        return answer instanceof Response ? answer : Response.json(answer)
      } catch (thrown) {
        if (thrown instanceof Response) return thrown
        throw thrown
      }
    },
  }
}

async function readBody(request: Request): Promise<unknown> {
  if (request.method === 'GET') return undefined
  const isForm = /urlencoded/.test(request.headers.get('Content-Type') ?? '')
  const text = await request.text()
  if (isForm) return Object.fromEntries(new URLSearchParams(text))
  return text ? JSON.parse(text) : undefined
}

export function failure(status: number, message: string): Response {
  return Response.json({ message }, { status })
}
