import { GrpcTypes } from '@mysten/sui/grpc'

// biome-ignore lint/suspicious/noExplicitAny: each call has messages of its own
type Message = any
/** By the name of the call. A list is sent as a stream. */
export type GrpcHandlers = Record<string, (request: Message) => object | Promise<object>>

type Type = { fromBinary(bytes: Uint8Array): Message; toBinary(message: Message): Uint8Array }
type Method = { name: string; I: Type; O: Type & { create(message: object): Message } }
type Service = { typeName: string; methods: Method[] }

const TRAILER = 0x80
const HEADER_LENGTH = 5

/** Calls over HTTP: before each message stand a flag and its length. */
export async function answerGrpc(request: Request, handlers: GrpcHandlers): Promise<Response> {
  const [, service, name = ''] = new URL(request.url).pathname.split('/')
  const services = Object.values(GrpcTypes) as unknown as Service[]
  const method = services
    .find(one => one?.typeName === service && one.methods)
    ?.methods.find(one => one.name === name)
  const handler = handlers[name]
  if (!method || !handler) return respond([], 12, `${name} is not there`)
  const isText = request.headers.get('Content-Type')?.includes('text')
  const received = Buffer.from(await request.arrayBuffer())
  const body = isText ? Buffer.from(received.toString(), 'base64') : received
  try {
    const answers = [await handler(method.I.fromBinary(body.subarray(HEADER_LENGTH)))].flat()
    return respond(answers.map(one => method.O.toBinary(method.O.create(one))))
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    return respond([], message === 'not found' ? 5 : 3, message)
  }
}

function respond(messages: Uint8Array[], status = 0, message = ''): Response {
  const trailer = Buffer.from(`grpc-status:${status}\r\ngrpc-message:${message}\r\n`)
  const frames = [...messages.map(one => frame(0, one)), frame(TRAILER, trailer)]
  const headers = { 'Content-Type': 'application/grpc-web+proto' }
  return new Response(Buffer.concat(frames), { headers })
}

function frame(flag: number, content: Uint8Array): Buffer {
  const header = Buffer.alloc(HEADER_LENGTH)
  header.writeUInt8(flag)
  header.writeUInt32BE(content.length, 1)
  return Buffer.concat([header, content])
}
