export type LogLevel = 'info' | 'warn' | 'error' | 'critical'

export type LogRecord = {
  id: string
  date: Date
  type: string
  /** Absent for ordinary records. */
  level?: LogLevel
  message?: string
  data?: unknown
  context?: Record<string, unknown>
}

type LogListener = (record: LogRecord) => void

const listeners = new Set<LogListener>()
let count = 0

/** Sends one record to every listener. Never fails: logging must not break what it describes. */
export function log(type: string, message?: string, data?: unknown): void {
  trace({ type, message, data })
}

export function trace(entry: Omit<LogRecord, 'id' | 'date'>): void {
  const record = { ...entry, id: String(++count), date: new Date() }
  for (const listener of listeners) {
    try {
      listener(record)
    } catch (error) {
      console.error(error)
    }
  }
}

export function listenLogs(listener: LogListener): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** A logger bound to one type and a context that every record carries. */
export class LogTracer {
  readonly type: string
  readonly context: Record<string, unknown>

  constructor(type: string, context: Record<string, unknown> = {}) {
    this.type = type
    this.context = context
  }

  trace(message: string, data?: unknown): void {
    trace({ type: this.type, message, data, context: this.context })
  }

  withType(type: string): LogTracer {
    return new LogTracer(type, this.context)
  }

  withUpdatedContext(context: Record<string, unknown>): LogTracer {
    return new LogTracer(this.type, { ...this.context, ...context })
  }
}
