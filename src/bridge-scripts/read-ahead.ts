import type { Ipc } from './main-window-script.ts'

/**
 * Each start reads all that is stored. It is asked for at once, and comes while the browser still
 * compiles the page's code. Whatever else the page asks for may change it: what nobody has taken until
 * then is forgotten. Travels as text: it may use nothing from outside itself.
 */
export function readAhead(ipc: Ipc, keyPaths: string[]): Ipc {
  type Read = () => Promise<unknown>
  const reads = new Map<string, Read>()

  function start(): void {
    const values = ipc.invoke('getKeys', 'app', keyPaths) as Promise<Record<string, unknown>>
    for (const keyPath of keyPaths) {
      reads.set(`getKey app ${keyPath}`, async () => (await values)[keyPath])
    }
    for (const question of ['hasBeenDecrypted', 'hasEncryptionKey']) {
      const answer = ipc.invoke(question)
      reads.set(question, () => answer)
      answer.catch(() => undefined) // who asks for it hears of it
    }
    values.catch(() => undefined)
  }

  return {
    on: ipc.on,
    invoke(channel, ...args) {
      const isRead = channel === 'getKey' || reads.has(channel)
      if (!isRead) reads.clear()
      const question = isRead ? [channel, ...args.filter(part => part !== undefined)].join(' ') : ''
      const read = reads.get(question)
      reads.delete(question)
      const answer = read ? read() : ipc.invoke(channel, ...args)
      if (channel === 'page-started') start()
      return answer
    },
  }
}
