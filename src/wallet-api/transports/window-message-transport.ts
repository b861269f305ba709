import type { JsonRpcMessage, WalletApiTransport } from '../types/json-rpc.ts'
import { PrefixedConsoleLogger, type WalletApiLogger } from './loggers.ts'
import { parseMessage } from './parse-message.ts'

type Bridge = { postMessage(message: string): void }
type AppWindow = Window & { MobileWebviewBridge?: Bridge; WalletWebviewBridge?: Bridge }

/** The end of an embedded app, in its page: the wallet is behind a bridge or in the window around it. */
export class WindowMessageTransport implements WalletApiTransport {
  onMessage: WalletApiTransport['onMessage']
  private readonly target: AppWindow
  private readonly logger: WalletApiLogger

  constructor(
    target: AppWindow = window,
    logger: WalletApiLogger = new PrefixedConsoleLogger('WindowMessage'),
  ) {
    this.target = target
    this.logger = logger
  }

  connect(): void {
    this.target.addEventListener('message', this.listen)
    this.target.document?.addEventListener('message', this.listen as EventListener)
    this.logger.debug('event listeners registered')
  }

  disconnect(): void {
    this.target.removeEventListener('message', this.listen)
    this.target.document?.removeEventListener('message', this.listen as EventListener)
    this.logger.debug('event listeners unregistered')
  }

  async send(message: JsonRpcMessage): Promise<void> {
    try {
      this.post(message)
    } catch (error) {
      this.logger.error('unexpected error on send', error)
      throw error
    }
  }

  private post(message: JsonRpcMessage): void {
    const { MobileWebviewBridge, WalletWebviewBridge, top } = this.target
    const text = JSON.stringify(message)
    if (MobileWebviewBridge) {
      this.logger.debug('sending message (MobileWebviewBridge)', message)
      MobileWebviewBridge.postMessage(text)
    } else if (WalletWebviewBridge) {
      this.logger.debug('sending message (WalletWebviewBridge)', message)
      WalletWebviewBridge.postMessage(text)
    } else {
      this.logger.debug('sending message', message)
      // An app cannot know in which wallet it runs.
      top?.postMessage(text, '*')
    }
  }

  private readonly listen = (event: MessageEvent) => {
    if (!this.onMessage) return this.logger.debug('no handler registered')
    this.logger.debug('received message event', event)
    const { origin, data } = event
    if (origin === this.target.location.origin || typeof data !== 'string' || !data) {
      return this.logger.debug('ignoring message same origin')
    }
    const message = parseMessage(data)
    if (!message) return this.logger.debug('not a jsonrpc message')
    if (message instanceof Error) this.logger.warn('parse error', message)
    else this.logger.log('received message', message)
    this.onMessage(message)
  }
}
