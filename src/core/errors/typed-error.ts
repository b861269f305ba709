type ErrorFields = Record<string, unknown>

export type TypedErrorClass<Fields extends object = ErrorFields> = new (
  message?: string,
  fields?: Fields,
  options?: { cause?: unknown },
) => Error & Partial<Fields>

/**
 * A kind of error that screens can translate by its name. The name is the message when none is
 * given; the fields are copied onto the error.
 */
export function defineError<Fields extends object = ErrorFields>(
  name: string,
): TypedErrorClass<Fields> {
  const kind = class extends Error {
    constructor(message?: string, fields?: Fields, options?: { cause?: unknown }) {
      super(message || name, options)
      Object.assign(this, fields)
      this.name = name
    }
  }
  Object.defineProperty(kind, 'name', { value: name })
  return kind as unknown as TypedErrorClass<Fields>
}

/** Errors lose their class when they cross a process; their name survives. */
export function isErrorNamed(error: unknown, ...names: string[]): error is Error {
  return error instanceof Object && 'name' in error && names.includes(String(error.name))
}

/** Whatever was thrown, as an error. */
export function toError(thrown: unknown): Error {
  return thrown instanceof Error ? thrown : new Error(String(thrown), { cause: thrown })
}
