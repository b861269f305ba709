import { getEnv } from '#core/env/env.ts'
import { type LogLevel, type LogRecord, listenLogs, trace } from './log.ts'
import { redactSecrets } from './log-text.ts'

const memory: LogRecord[] = []

listenLogs(record => {
  memory.push(record)
  const excess = memory.length - getEnv('EXPORT_MAX_LOGS')
  // Dropping in batches: removing the first of many records moves all others.
  if (excess > 1000) memory.splice(0, excess)
})

/** The app's own records. They stand in the export among those of all other parts. */
export const appLogger = {
  log: (message: string, data?: unknown) => write('info', message, data),
  warn: (message: string, data?: unknown) => write('warn', message, data),
  error: (message: string, data?: unknown, error?: unknown) => write('error', message, data, error),
  /** For what should never happen: the crash reporter listens for it. */
  critical: (error: unknown, message?: string, data?: unknown) =>
    write('critical', message ?? textOf(error), data, error),
  /** The last records, without secrets. */
  getMemoryLogs: (): LogRecord[] =>
    memory.slice(-getEnv('EXPORT_MAX_LOGS')).map(record => redactSecrets(record) as LogRecord),
}

function write(level: LogLevel, message: string, data?: unknown, error?: unknown): void {
  if (level !== 'info') console[level === 'warn' ? 'warn' : 'error'](message, ...present(error))
  trace({
    type: 'app',
    level,
    message,
    data: error === undefined ? data : { ...asFields(data), error },
  })
}

function textOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error)
}

function present(error: unknown): unknown[] {
  return error === undefined ? [] : [error]
}

function asFields(data: unknown): object {
  return data === undefined || data instanceof Object ? { ...data } : { data }
}
