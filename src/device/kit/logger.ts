import { trace } from '#core/log/log.ts'

type LogMethod = (message: string, details?: { data?: unknown }) => void

export type Logger = Record<'debug' | 'info' | 'warn' | 'error', LogMethod>

/** Makes a logger for a list of tags, the most general first. */
export type LoggerFactory = (tags: string[]) => Logger

export const createLogger: LoggerFactory = tags => {
  const at =
    (level: string): LogMethod =>
    (message, details) =>
      trace({ type: 'device-kit', message, data: details?.data, context: { level, tags } })
  return { debug: at('debug'), info: at('info'), warn: at('warn'), error: at('error') }
}
