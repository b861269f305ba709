import { withoutSecrets } from './secret-text.ts'

const READ_AT_MOST = 1000
const WRITE_AT_MOST = 300
const LONGEST_WORD = 32

/** Keeps the words of a message and drops what could name a user, an account or a file. */
export function sanitizeLogMessage(text: string): string {
  const message = text.slice(0, READ_AT_MOST).split(/\s+/).map(anonymizeWord).join(' ')
  return message.length > WRITE_AT_MOST ? `${message.slice(0, WRITE_AT_MOST)}…` : message
}

function anonymizeWord(word: string): string {
  const [, before = '', core = '', after = ''] =
    /^(["'[{<(]*)(.*?)([)"'\]}>.,;:!?]*)$/s.exec(word) ?? []
  return before + anonymizeCore(core) + after
}

function anonymizeCore(core: string): string {
  if (/^[+-]?\d+$/.test(core)) return '[n]'
  if (/\d|\w\.\w|@|\//.test(core)) return '[id]'
  return core.length > LONGEST_WORD && !/^[A-Z_]+$/.test(core) ? '[id]' : core
}

const REDACTED = '[redacted]'
/** Long enough for a private key; shorter bytes are addresses and headers, which help support. */
const SECRET_BYTES = 32

const secretName =
  /^(authorization|cookie|jwt|pin|pin_?code|cvv|ufvk|seed)$|password|passphrase|secret|private_?key|view_?key|mnemonic|(access|refresh|auth|id|session|bearer)_?token/i

/** Too long to be an address or a word. */
const longTexts = [
  // Extended keys, also the public ones: they show every address of an account.
  /\b[a-z]{1,2}(?:pub|prv)[1-9A-HJ-NP-Za-km-z]{50,}/gi,
  /\b(?:0x)?[0-9a-f]{64,}\b/gi,
  /\b[1-9A-HJ-NP-Za-km-z]{50,}\b/g,
  // Zcash's viewing keys, which read every private payment. Its long addresses begin otherwise.
  /\bu(?:view|ivk)[a-z]*1[02-9ac-hj-np-z]{50,}/gi,
  // Tokens that log in to a service.
  /\beyJ[\w-]+\.[\w-]+\.[\w-]*/g,
]

/**
 * A copy that can leave the computer: secrets are replaced, by their names and by their looks.
 * Values with a text form of their own, such as amounts and dates, stay as they are.
 */
export function redactSecrets(value: unknown, parents: readonly object[] = []): unknown {
  if (typeof value === 'string') return redactText(value)
  if (typeof value === 'bigint') return String(value) // JSON has none
  if (typeof value !== 'object' || value === null) return value
  if (parents.includes(value)) return '[Circular]'
  if (ArrayBuffer.isView(value)) {
    return value.byteLength < SECRET_BYTES ? value : `[${value.byteLength} bytes]`
  }
  const path = [...parents, value]
  if (Array.isArray(value)) return value.map(item => redactSecrets(item, path))
  if ('toJSON' in value) return value
  const fields = Object.entries(value).map(([name, inner]) => [
    name,
    secretName.test(name) ? REDACTED : redactSecrets(inner, path),
  ])
  const record = Object.fromEntries(fields)
  if (!(value instanceof Error)) return record
  const { name, message, stack = '', cause } = value
  const texts = { name, message: redactText(message), stack: redactText(stack) }
  return { ...record, ...texts, ...(cause !== undefined && { cause: redactSecrets(cause, path) }) }
}

function redactText(text: string): string {
  return longTexts.reduce((rest, long) => rest.replace(long, REDACTED), withoutSecrets(text))
}
