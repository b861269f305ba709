export type SentTransfer = Record<
  'from' | 'to' | 'value' | 'stepLimit' | 'nid' | 'nonce' | 'timestamp' | 'version',
  string
>

const names = ['from', 'nid', 'nonce', 'stepLimit', 'timestamp', 'to', 'value', 'version'] as const

/** What the owner of the coins signs. */
export const writeSignedText = (sent: SentTransfer): string =>
  `icx_sendTransaction${names.map(name => `.${name}.${sent[name]}`).join('')}`

const FORM = new RegExp(`^icx_sendTransaction${names.map(name => `\\.${name}\\.(\\w+)`).join('')}$`)

export function readSignedText(text: string): SentTransfer {
  const values = FORM.exec(text)?.slice(1)
  if (!values) throw new Error(`${text} is no payment`)
  return Object.fromEntries(names.map((name, index) => [name, values[index]])) as SentTransfer
}
