import type { Ipc } from './main-window-script.ts'

/**
 * Each start reads all that is stored. It is asked for at once, and comes while the browser still
 * compiles the page's code. Whatever else the page asks for may change it: what nobody has taken until
 * then is forgotten. Travels as text: it may use nothing from outside itself.
 */
export function readAhead(ipc: Ipc, keys: string[]): Ipc {
  const answers = new Map<string, () => Promise<unknown>>()

  function start(): void {
    void keep('hasEncryptionKey')
    // The accounts may be a hundred megabytes, which nothing else waits for. Nobody can read encrypted ones.
    keep('hasBeenDecrypted').then(
      isOpen => isOpen && keep('getKey', 'app', 'accounts'),
      () => undefined,
    )
    const small = keys.filter(key => key !== 'accounts')
    const values = ask('getKeys', 'app', small) as Promise<Record<string, unknown>>
    for (const key of small) answers.set(`getKey app ${key}`, async () => (await values)[key])
  }

  function keep(channel: string, ...args: unknown[]): Promise<unknown> {
    const answer = ask(channel, ...args)
    answers.set([channel, ...args].join(' '), () => answer)
    return answer
  }

  function ask(channel: string, ...args: unknown[]): Promise<unknown> {
    const answer = ipc.invoke(channel, ...args)
    answer.catch(() => undefined) // who takes it hears of it
    return answer
  }

  return {
    ...ipc,
    invoke(channel, ...args) {
      const isRead = /^(get|has)/.test(channel)
      if (!isRead) answers.clear()
      const question = isRead ? [channel, ...args.filter(part => part !== undefined)].join(' ') : ''
      const take = answers.get(question)
      answers.delete(question)
      const answer = take ? take() : ipc.invoke(channel, ...args)
      if (channel === 'page-started') start()
      return answer
    },
  }
}
