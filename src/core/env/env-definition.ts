/** One variable of the environment registry. A parser gives `undefined` for a value it refuses. */
export type EnvDefinition<T> = {
  default: T
  parser: (raw: unknown) => T | undefined
  description: string
}

export function onOff(value: boolean, description: string): EnvDefinition<boolean> {
  return { default: value, parser: parseOnOff, description }
}

export function integer(value: number, description: string): EnvDefinition<number> {
  return { default: value, parser: parseInteger, description }
}

export function decimal(value: number, description: string): EnvDefinition<number> {
  return { default: value, parser: parseDecimal, description }
}

export function text(value: string, description: string): EnvDefinition<string> {
  return { default: value, parser: parseText, description }
}

/** The address of an outside service. Empty until a deployment sets it. */
export function address(description: string): EnvDefinition<string> {
  return { default: '', parser: parseAddress, description }
}

export function jsonRecord(description: string): EnvDefinition<Record<string, unknown>> {
  return { default: {}, parser: parseJsonRecord, description }
}

/** Any text switches on, except the ones that say no. */
export function parseOnOff(raw: unknown): boolean | undefined {
  if (typeof raw === 'boolean') return raw
  if (typeof raw === 'number') return raw !== 0
  if (typeof raw !== 'string') return undefined
  return !['', '0', 'false'].includes(raw.trim().toLowerCase())
}

function parseInteger(raw: unknown): number | undefined {
  const number = parseDecimal(raw)
  return Number.isSafeInteger(number) ? number : undefined
}

function parseDecimal(raw: unknown): number | undefined {
  const number = typeof raw === 'string' && raw.trim() !== '' ? Number(raw) : raw
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined
}

function parseText(raw: unknown): string | undefined {
  return typeof raw === 'string' ? raw : undefined
}

export const hasScheme = (address: string) => /^[a-z][\w+.-]*:\/\//i.test(address)

/** Paths are added to it, so it ends without a slash. */
function parseAddress(raw: unknown): string | undefined {
  const address = parseText(raw)?.trim().replace(/\/+$/, '')
  return address === '' || (address && hasScheme(address)) ? address : undefined
}

function parseJsonRecord(raw: unknown): Record<string, unknown> | undefined {
  try {
    const value: unknown = typeof raw === 'string' ? JSON.parse(raw) : raw
    return isRecord(value) ? value : undefined
  } catch {
    return undefined // text that is no JSON is refused like any other wrong value
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
