import type { JsonRpcErrorObject } from '../types/json-rpc.ts'

const styles = {
  log: 'background: #6490f1; color: #fff',
  warn: 'background: #6490f1; color: #f80',
  debug: 'background: #6490f1; color: #777',
  error: 'background: #6490f1; color: #f00',
}

export type WalletApiLogger = Record<
  keyof typeof styles,
  (message: string, ...values: unknown[]) => void
>

export class PrefixedConsoleLogger implements WalletApiLogger {
  readonly prefix: string

  constructor(name?: string) {
    this.prefix = name ? `[${name}] ` : ''
  }

  log(message: string, ...values: unknown[]): void {
    this.write('log', message, values)
  }
  warn(message: string, ...values: unknown[]): void {
    this.write('warn', message, values)
  }
  debug(message: string, ...values: unknown[]): void {
    this.write('debug', message, values)
  }
  error(message: string, ...values: unknown[]): void {
    this.write('error', message, values)
  }

  private write(level: keyof typeof styles, message: string, values: unknown[]): void {
    console[level](`%c${this.prefix}${message}`, styles[level], ...values)
  }
}

export function logWebSocket(message: string, ...values: unknown[]): void {
  console.log(`%c[WEBSOCKET] ${message}`, 'background: #eee; color: #F70', ...values)
}

export function makeRpcErrorObject(
  code: number,
  message: string,
  extra: Record<string, unknown> = {},
): JsonRpcErrorObject {
  return { code, message, data: { code, message, ...extra } }
}
