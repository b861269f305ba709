import { DeviceExchangeError } from '../commands/command-errors.ts'

/** Every way in which the road to a device ends; screens offer to connect it again. */
export const CONNECTION_ERROR_TAGS = [
  'DeviceDisconnectedWhileSendingError',
  'DeviceDisconnectedBeforeSendingApdu',
  'DeviceSessionNotFound',
  'DisconnectError',
  'WebHidSendReportError',
] as const

export class ConnectionError extends DeviceExchangeError {
  constructor(tag: (typeof CONNECTION_ERROR_TAGS)[number], originalError?: unknown) {
    super({ tag, originalError })
  }
}

/** The device is there but refuses to be opened, for example because another program holds it. */
export class OpeningConnectionError extends DeviceExchangeError {
  constructor(originalError?: unknown) {
    super({ tag: 'OpeningConnectionError', originalError })
  }
}

export function isConnectionError(error: DeviceExchangeError): boolean {
  return (CONNECTION_ERROR_TAGS as readonly string[]).includes(error._tag)
}
