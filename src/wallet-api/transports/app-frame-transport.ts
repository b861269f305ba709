import type { JsonRpcId, JsonRpcMessage, WalletApiTransport } from '../types/json-rpc.ts'
import { type AppListener, listenToApp } from './listen-to-app.ts'
import { parseMessage } from './parse-message.ts'

/** What the wallet's script says in each page of an app, before the page itself can say anything. */
const PAGE_STARTED = '{"jsonrpc":"2.0","method":"page.started"}'

type Frame = Pick<AppListener, 'silenced'> & {
  /** Whether pages of this origin may speak for the app: it may have moved on to a stranger's. */
  mayAsk(origin: string): boolean
  /** The page before it is gone, with all that it had asked. */
  pageStarted(origin: string): void
}

type Answer = (text: string) => void

/** The wallet's end: speaks with the app in a frame. Connect before the frame loads. */
export class AppFrameTransport implements WalletApiTransport {
  onMessage: WalletApiTransport['onMessage']
  private readonly element: HTMLIFrameElement
  private readonly frame: Frame
  private stop: (() => void) | undefined
  /** To the page that spoke last. */
  private answerPage: Answer | undefined
  private readonly asked = new Map<JsonRpcId, { id: JsonRpcId; answer: Answer }>()
  private count = 0

  constructor(element: HTMLIFrameElement, frame: Frame) {
    this.element = element
    this.frame = frame
  }

  connect(): void {
    this.stop ??= listenToApp(this.element, {
      silenced: this.frame.silenced,
      receive: (text, origin, answer) => this.receive(text, origin, answer),
    })
  }

  disconnect(): void {
    this.stop?.()
    this.stop = undefined
    this.forgetPage()
  }

  /** An answer to a page that is gone goes nowhere. */
  async send(message: JsonRpcMessage): Promise<void> {
    if (!('id' in message) || message.id === null || 'method' in message) {
      this.answerPage?.(JSON.stringify(message))
      return
    }
    const request = this.asked.get(message.id)
    request?.answer(JSON.stringify({ ...message, id: request.id }))
    this.asked.delete(message.id)
  }

  private receive(text: string, origin: string, answer: Answer): void {
    // Also when a stranger's page took the place of the app's.
    if (text === PAGE_STARTED) {
      this.forgetPage()
      this.frame.pageStarted(origin)
      return
    }
    if (!this.frame.mayAsk(origin)) return
    const message = parseMessage(text)
    if (!message) return
    this.answerPage = answer
    this.onMessage?.(this.numberRequest(message, answer))
  }

  /** The next page counts its requests anew, and must not get the answers of this one. */
  private numberRequest(message: object, answer: Answer): object {
    if (!isRequest(message)) return message
    const number = ++this.count
    this.asked.set(number, { id: message.id, answer })
    return { ...message, id: number }
  }

  private forgetPage(): void {
    this.answerPage = undefined
    this.asked.clear()
  }
}

function isRequest(message: object): message is { id: JsonRpcId } {
  return 'method' in message && 'id' in message && ['string', 'number'].includes(typeof message.id)
}
