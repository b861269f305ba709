import type { Ipc } from './main-window-script.ts'

/**
 * Each start reads all that is stored. It is asked for at once, and comes while the browser still
 * compiles the page's code. Whatever else the page asks for may change it: what nobody has taken until
 * then is forgotten. Travels as text: it may use nothing from outside itself.
 */
export function readAhead(ipc: Ipc, keyPaths: string[]): Ipc {
  const questions = new Map<string, Promise<unknown>>()
  const toText = (question: unknown[]) => question.filter(part => part !== undefined).join(' ')
  const readers = ['getKey', 'hasBeenDecrypted', 'hasEncryptionKey']

  function ask(...question: [channel: string, ...args: unknown[]]): void {
    const answer = ipc.invoke(...question)
    answer.catch(() => undefined) // who asks for it hears of it
    questions.set(toText(question), answer)
  }

  return {
    on: ipc.on,
    invoke(channel, ...args) {
      if (!readers.includes(channel)) questions.clear()
      const question = readers.includes(channel) ? toText([channel, ...args]) : ''
      const answer = questions.get(question) ?? ipc.invoke(channel, ...args)
      questions.delete(question)
      if (channel === 'page-started') {
        ask('hasBeenDecrypted')
        ask('hasEncryptionKey')
        for (const keyPath of keyPaths) ask('getKey', 'app', keyPath)
      }
      return answer
    },
  }
}
