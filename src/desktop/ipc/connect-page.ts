import type { PageIpc } from '../page-ipc.ts'

/**
 * Runs in the page, before the page's own code, as text: it may use nothing from outside itself.
 * It takes the binding away from the global object, so that only the preload script has it.
 */
export function connectPage(
  walletOrigin: string,
  bindingName: string,
  receiverName: string,
  splitText: (text: string, size: number) => string[],
  connectLargeAnswers: (forget: (path: string) => void) => {
    fetchLargeAnswer(path: string): Promise<unknown>
    untilListsRead(): Promise<void>
  },
  pieceSize: number,
): void {
  type Message = {
    id?: number
    channel?: string
    args?: unknown[]
    value?: unknown
    error?: object
    /** Where a large answer waits. */
    path?: string
  }
  type Call = { resolve(value: unknown): void; reject(error: Error): void }

  const page = globalThis as unknown as Record<string, unknown>
  const post = page[bindingName] as ((text: string) => void) | undefined
  delete page[bindingName]
  // Frames inside this one run the same scripts, and so would whatever took the place of the wallet's
  // page. They get no bridge.
  if (!post || window !== window.top || location.origin !== walletOrigin) return

  const calls = new Map<number, Call>()
  const listeners = new Map<string, Set<(...args: unknown[]) => void>>()
  let lastId = 0
  let received = ''

  const send = (message: unknown) => {
    for (const piece of splitText(JSON.stringify(message), pieceSize)) post(piece)
  }
  const { fetchLargeAnswer, untilListsRead } = connectLargeAnswers(path => send({ read: path }))

  const receive = ({ id, channel, args = [], value, error, path }: Message) => {
    if (channel !== undefined) {
      for (const listener of [...(listeners.get(channel) ?? [])]) listener(...args)
      return
    }
    const call = calls.get(id ?? 0)
    calls.delete(id ?? 0)
    if (error) call?.reject(Object.assign(new Error(), error))
    else if (path) fetchLargeAnswer(path).then(call?.resolve, call?.reject)
    else call?.resolve(value)
  }

  Object.defineProperty(page, receiverName, {
    value: (piece: string) => {
      received += piece.slice(1)
      if (piece[0] === '+') return
      const text = received
      received = ''
      receive(JSON.parse(text))
    },
  })

  const ipc: PageIpc = {
    invoke: (channel, ...args) =>
      new Promise((resolve, reject) => {
        while (args.length > 0 && args[args.length - 1] === undefined) args.pop()
        const id = ++lastId
        calls.set(id, { resolve, reject })
        send({ id, channel, args })
      }),
    on: (channel, listener) => {
      const known = listeners.get(channel) ?? new Set()
      listeners.set(channel, known.add(listener))
      return () => known.delete(listener)
    },
    untilListsRead,
  }
  globalThis.desktopIpc = ipc
  send({ hello: true })
}
