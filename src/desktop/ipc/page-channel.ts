import { randomBytes } from 'node:crypto'
import type { CdpSession } from '../browser/cdp-connection.ts'
import { WALLET_ORIGIN } from '../wallet-origin.ts'
import { connectPage } from './connect-page.ts'
import { connectLargeAnswers } from './fetch-large-answers.ts'
import type { LargeAnswers } from './large-answers.ts'
import { splitText } from './split-text.ts'

/** Larger texts take the browser many times as long in one piece. */
const pieceSize = 64 * 1024
/** In bytes. */
const LARGE_ANSWER = 1024 * 1024

type PageMessage =
  { hello: true } | { read: string } | { id: number; channel: string; args: unknown[] }
/** Bytes that it gives are JSON already. */
type Handler = (channel: string, args: unknown[]) => unknown

export type PageChannel = {
  send(channel: string, ...args: unknown[]): void
  /** Replaces the preload script from the next document on. */
  setPreload(script: string): Promise<void>
}

/** Gives each document of the wallet's page its `desktopIpc`, then runs the preload script. */
export async function openPageChannel(
  session: CdpSession,
  preload: string,
  handle: Handler,
  largeAnswers: LargeAnswers,
): Promise<PageChannel> {
  // Unguessable: the page's own code must not find them.
  const bindingName = `binding${randomBytes(16).toString('hex')}`
  const receiverName = `receiver${randomBytes(16).toString('hex')}`
  const received = new Map<number, string[]>()
  let currentContext: number | undefined
  const waiting: string[] = []

  const post = (contextId: number, text: string) => {
    for (const piece of splitText(text, pieceSize)) {
      const call = {
        executionContextId: contextId,
        functionDeclaration: receiverName,
        arguments: [{ value: piece }],
      }
      // The document that asked may be gone by now.
      session.send('Runtime.callFunctionOn', call).catch(() => undefined)
    }
  }

  const answer = async (contextId: number, text: string) => {
    const message: PageMessage = JSON.parse(text)
    if ('hello' in message) {
      currentContext = contextId
      for (const text of waiting.splice(0)) post(contextId, text)
      return
    }
    if ('read' in message) return largeAnswers.forget(message.read)
    const { id, channel, args } = message
    try {
      const json = toJson(await handle(channel, args))
      if (json.length > LARGE_ANSWER) {
        post(contextId, JSON.stringify({ id, path: largeAnswers.keep(json) }))
      } else {
        post(contextId, `{"id":${id}${json.length > 0 ? `,"value":${json}` : ''}}`)
      }
    } catch (error) {
      post(contextId, JSON.stringify({ id, error: describeError(error) }))
    }
  }

  session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
    if (name !== bindingName) return
    const pieces = received.get(executionContextId) ?? []
    pieces.push(payload.slice(1))
    if (payload[0] === '+') {
      received.set(executionContextId, pieces)
      return
    }
    received.delete(executionContextId)
    answer(executionContextId, pieces.join('')).catch(() => undefined) // no message, no answer
  })
  session.on('Runtime.executionContextsCleared', () => {
    received.clear()
    largeAnswers.clear()
    currentContext = undefined
  })

  const connect = `(${connectPage})('${WALLET_ORIGIN}', '${bindingName}', '${receiverName}', ${splitText}, ${connectLargeAnswers}, ${pieceSize})`
  const addPreload = async (script: string) => {
    const source = `${connect};if(globalThis.desktopIpc){${script}\n}\ndelete globalThis.desktopIpc`
    const added = await session.send('Page.addScriptToEvaluateOnNewDocument', { source })
    return added.identifier
  }

  await session.send('Page.enable')
  await session.send('Runtime.enable')
  await session.send('Runtime.addBinding', { name: bindingName })
  let identifier = await addPreload(preload)

  return {
    send: (channel, ...args) => {
      const text = JSON.stringify({ channel, args })
      if (currentContext === undefined) waiting.push(text)
      else post(currentContext, text)
    },
    setPreload: async script => {
      await session.send('Page.removeScriptToEvaluateOnNewDocument', { identifier })
      identifier = await addPreload(script)
    },
  }
}

function toJson(value: unknown): Buffer {
  if (!(value instanceof Uint8Array)) return Buffer.from(JSON.stringify(value) ?? '')
  return Buffer.from(value.buffer, value.byteOffset, value.length)
}

function describeError(thrown: unknown): object {
  if (!(thrown instanceof Error)) return { name: 'Error', message: String(thrown) }
  const { name, message } = thrown
  try {
    return { ...JSON.parse(JSON.stringify(thrown)), name, message }
  } catch {
    // Fields that cannot cross (a circle, a bigint) must not hide the error itself.
    return { name, message }
  }
}
