import { WebSocketServer } from 'ws'
import { failure, type SandboxService } from '../service.ts'
import { type Listener, listen } from './listen.ts'

export type ServiceHost = Listener & { addressOf(service: string): string }

/** All services behind one port, each below its name. */
export async function hostServices(services: SandboxService[]): Promise<ServiceHost> {
  const find = (url: string) => {
    const { pathname, search } = new URL(url)
    const [, name = '', ...rest] = pathname.split('/')
    const service = services.find(candidate => candidate.name === name)
    return { service, path: `/${rest.join('/')}${search}` }
  }

  const listener = await listen(async request => {
    const { service, path } = find(request.url)
    if (!service) return failure(404, `no service at ${request.url}`)
    const { method, headers } = request
    const body = request.body && (await request.arrayBuffer())
    return service.answer(new Request(new URL(path, request.url), { method, headers, body }))
  })

  const sockets = new WebSocketServer({ noServer: true })
  listener.server.on('upgrade', (request, socket, head) => {
    const { service, path } = find(`http://127.0.0.1${request.url}`)
    const connect = service?.connect
    if (!connect) socket.destroy()
    else
      sockets.handleUpgrade(request, socket, head, opened =>
        connect(opened, path, request.headers.origin),
      )
  })

  return {
    ...listener,
    addressOf: name => `http://127.0.0.1:${listener.port}/${name}`,
    stop: async () => {
      for (const client of sockets.clients) client.terminate()
      await listener.stop()
    },
  }
}
