import { type WalletApiRequestHandlers, wrapCustomHandler } from '../server/wallet-api-server.ts'

const levels = ['debug', 'info', 'log', 'warn', 'error'] as const

/** Apps write to the wallet's console. */
export const loggerHandlers: WalletApiRequestHandlers = Object.fromEntries(
  levels.map(level => [
    `custom.logger.${level}`,
    wrapCustomHandler<{ message?: unknown }>(params => console[level](params?.message)),
  ]),
)
