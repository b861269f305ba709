import { z } from 'zod'

const MOST_MESSAGES = 200

const envelopeSchema = z.looseObject({
  seq: z.number(),
  kind: z.string(),
  id: z.string(),
  payload: z.unknown(),
  /** The sender. */
  origin: z.string(),
})
export type Envelope = z.infer<typeof envelopeSchema>

const devicesSchema = z.array(z.object({ id: z.string(), name: z.string() }))
export type HubDevice = z.infer<typeof devicesSchema>[number]

export type HubState = {
  status: 'closed' | 'connecting' | 'open' | 'failed'
  url: string
  /** Sent and received, the oldest first. */
  history: Envelope[]
  origin: string
  devices: HubDevice[]
}

export type HubTransport = ReturnType<typeof createHubTransport>

/**
 * A line to other programs, through a hub that passes messages on. Whoever reaches the hub can write,
 * so what comes in is shown and never carried out: the wallet only tells its name when it is asked.
 */
export function createHubTransport(self: { role: string; name: string }) {
  const listeners = new Set<() => void>()
  const origin = crypto.randomUUID()
  let state: HubState = { status: 'closed', url: '', history: [], origin, devices: [] }
  let socket: WebSocket | undefined
  let seq = 0

  function update(change: Partial<HubState>) {
    state = { ...state, ...change }
    for (const listener of listeners) listener()
  }
  const record = (envelope: Envelope) =>
    update({ history: [...state.history, envelope].slice(-MOST_MESSAGES) })

  function send(kind: string, payload: unknown, target?: string) {
    if (socket?.readyState !== WebSocket.OPEN) throw new Error('The hub is not connected')
    const address = target ? { target } : {}
    const envelope = { seq: ++seq, kind, id: crypto.randomUUID(), payload, origin, ...address }
    socket.send(JSON.stringify(envelope))
    record(envelope)
  }

  function receive(text: unknown) {
    const envelope = readEnvelope(text)
    if (!envelope) return
    record(envelope)
    if (envelope.kind === 'devices') {
      const { data } = devicesSchema.safeParse(envelope.payload)
      if (data) update({ devices: data.filter(({ id }) => id !== origin) })
    }
    if (envelope.kind === 'who') send('hello', self, envelope.origin)
  }

  function close(status: HubState['status'] = 'closed') {
    const old = socket
    socket = undefined
    old?.close()
    update({ status, devices: [] })
  }

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Connects anew, also to the address of before. */
    setUrl(url: string) {
      close('connecting')
      update({ url })
      try {
        const opened = new WebSocket(url)
        socket = opened
        const ifCurrent = (run: () => void) => () => void (socket === opened && run())
        opened.onopen = ifCurrent(() => {
          update({ status: 'open' })
          send('hello', self)
        })
        opened.onmessage = ({ data }) => ifCurrent(() => receive(data))()
        opened.onclose = ifCurrent(() => close('failed'))
      } catch {
        close('failed') // it is no address
      }
    },
    send,
    close: () => close(),
  }
}

function readEnvelope(text: unknown): Envelope | undefined {
  try {
    return envelopeSchema.safeParse(JSON.parse(String(text))).data
  } catch {
    return undefined // it is none of ours
  }
}
