import type { Readable, Writable } from 'node:stream'
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js'
import { encodeMessage, readMessages } from './cdp-messages.ts'

type Commands = ProtocolMapping.Commands
type Events = ProtocolMapping.Events

export type CdpEvent = keyof Events
export type CdpEventData<Name extends CdpEvent> = Events[Name][0]

/** One attached target: the browser itself, a page or a frame. */
export type CdpSession = {
  id?: string
  send<Name extends keyof Commands>(
    method: Name,
    ...params: Commands[Name]['paramsType']
  ): Promise<Commands[Name]['returnType']>
  on<Name extends CdpEvent>(event: Name, listener: (data: CdpEventData<Name>) => void): void
}

export type CdpConnection = {
  browser: CdpSession
  session(id: string): CdpSession
}

type Message = {
  id?: number
  sessionId?: string
  method?: string
  params?: unknown
  result?: unknown
  error?: { message: string }
}
type Call = { method: string; resolve(value: unknown): void; reject(error: Error): void }
type Listener = (data: unknown) => void

/**
 * The browser's debugging protocol over a pipe. `onFault` hears of messages that were lost: who waits for
 * such an answer waits for ever.
 */
export function connectToBrowser(
  input: Writable,
  output: Readable,
  onFault: (error: unknown) => void,
): CdpConnection {
  const calls = new Map<number, Call>()
  const listeners = new Map<string, Listener[]>()
  let lastId = 0
  let isClosed = false

  const createSession = (sessionId?: string): CdpSession => ({
    id: sessionId,
    send: (method, ...[params]) =>
      new Promise((resolve, reject) => {
        if (isClosed) return reject(new Error(`${method}: the browser is closed`))
        const id = ++lastId
        calls.set(id, { method, resolve: resolve as Call['resolve'], reject })
        // In pieces, because a copy of a large answer takes as long as a part of its way.
        input.cork()
        for (const piece of encodeMessage({ id, sessionId, method, params })) input.write(piece)
        input.uncork()
      }),
    on: (event, listener) => {
      const key = listenerKey(sessionId, event)
      listeners.set(key, [...(listeners.get(key) ?? []), listener as Listener])
    },
  })

  const receive = (message: Message) => {
    if (message.method) {
      const key = listenerKey(message.sessionId, message.method)
      for (const listener of listeners.get(key) ?? []) listener(message.params)
      if (message.method === 'Target.detachedFromTarget') forgetSession(message.params)
      return
    }
    const call = calls.get(message.id ?? 0)
    if (!call) return
    calls.delete(message.id ?? 0)
    if (message.error) call.reject(new Error(`${call.method}: ${message.error.message}`))
    else call.resolve(message.result)
  }

  const forgetSession = (params: unknown) => {
    const { sessionId } = params as { sessionId: string }
    for (const key of listeners.keys()) {
      if (key.startsWith(listenerKey(sessionId, ''))) listeners.delete(key)
    }
  }

  const close = () => {
    isClosed = true
    for (const call of calls.values()) call.reject(new Error(`${call.method}: the browser closed`))
    calls.clear()
  }

  readMessages(output, message => receive(message as Message), onFault)
  output.on('close', close)
  input.on('error', close)
  return { browser: createSession(), session: createSession }
}

function listenerKey(sessionId: string | undefined, event: string): string {
  return `${sessionId ?? ''} ${event}`
}
