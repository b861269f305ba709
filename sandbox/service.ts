import type { WebSocket } from 'ws'

/** One outside service. It lives under `/<name>` of the sandbox's address. */
export type SandboxService = {
  name: string
  /** The request's path starts behind the name. Tests call this directly. */
  answer(request: Request): Response | Promise<Response>
  connect?(socket: WebSocket, path: string): void
}

export type Query = Record<string, string | undefined>
type JsonRoute = (query: Query, body: unknown) => unknown

/** A service whose paths answer with JSON; a `Response` is sent as it is, also when thrown. */
export function jsonService(name: string, routes: Record<string, JsonRoute>): SandboxService {
  return {
    name,
    answer: async request => {
      const { pathname, searchParams } = new URL(request.url)
      const route = routes[pathname]
      if (!route) return failure(404, `no ${pathname} here`)
      const body = request.method === 'GET' ? undefined : await request.json()
      try {
        const answer = await route(Object.fromEntries(searchParams), body)
        return answer instanceof Response ? answer : Response.json(answer)
      } catch (thrown) {
        if (thrown instanceof Response) return thrown
        throw thrown
      }
    },
  }
}

export function failure(status: number, message: string): Response {
  return Response.json({ message }, { status })
}
