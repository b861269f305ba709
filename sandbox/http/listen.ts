import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { toError } from '#core/errors/typed-error.ts'

export type Listener = { port: number; server: Server; stop(): Promise<void> }

/**
 * Serves a function from request to response on a free loopback port. A request aborts when nobody waits
 * for its answer any more.
 */
export async function listen(
  answer: (request: Request) => Response | Promise<Response>,
): Promise<Listener> {
  const server = createServer((incoming, outgoing) => {
    const end = new AbortController()
    outgoing.once('close', () => outgoing.writableFinished || end.abort())
    toRequest(incoming, end.signal)
      .then(answer)
      .catch(error => Response.json({ error: toError(error).message }, { status: 500 }))
      .then(response => send(response, outgoing))
  })
  // A machine that stood still for so long would close connections that have just brought a request.
  server.keepAliveTimeout = 0
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  return {
    server,
    port: (server.address() as AddressInfo).port,
    stop: () =>
      new Promise(resolve => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}

async function toRequest(incoming: IncomingMessage, signal: AbortSignal): Promise<Request> {
  const { method = 'GET', headers, url = '/' } = incoming
  const parts: Buffer[] = []
  for await (const part of incoming) parts.push(part)
  const hasBody = method !== 'GET' && method !== 'HEAD'
  return new Request(`http://127.0.0.1${url}`, {
    method,
    headers: Object.entries(headers).map(([name, value]) => [name, String(value)]),
    body: hasBody ? Buffer.concat(parts) : undefined,
    signal,
  })
}

async function send(response: Response, outgoing: ServerResponse): Promise<void> {
  outgoing.setHeader('date', new Date().toUTCString()) // Node takes no notice of a test's clock
  outgoing.writeHead(response.status, Object.fromEntries(response.headers))
  outgoing.end(new Uint8Array(await response.arrayBuffer()))
}
