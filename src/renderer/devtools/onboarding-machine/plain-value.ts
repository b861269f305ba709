const MOST_FIELDS = 80

/** Too much to read, or nobody's business: the word that the user writes down. */
const hidden = new Set([
  'dmk',
  'deviceId',
  'seedWordIndex',
  'seedPhraseWordCount',
  'lastDeviceState',
  'catalog',
  'secureElementFlags',
  'perso',
  'firmwareKey',
  'hash',
  'nextFinalFirmware',
])

/** A copy that JSON can hold. What cannot be told becomes "…". */
export function toPlain(value: unknown, above: readonly object[] = []): unknown {
  if (value === null || ['string', 'number', 'boolean'].includes(typeof value)) return value
  if (typeof value !== 'object') return undefined
  if (above.includes(value)) return '…'
  const within = [...above, value]
  if (Array.isArray(value)) return value.map(item => toPlain(item, within) ?? null)
  const names = value instanceof Error ? ['name', 'message'] : []
  const entries = [...new Set([...names, ...Object.keys(value)])]
    .filter(name => !hidden.has(name))
    .map(name => [name, toPlain(read(value, name), within)])
  return Object.fromEntries(entries.filter(([, plain]) => plain !== undefined))
}

function read(value: object, name: string): unknown {
  try {
    return Reflect.get(value, name)
  } catch {
    return '…'
  }
}

export type TreeRow = { label: string; value: string; children?: TreeRow[] }

const isLeaf = (value: unknown) => typeof value !== 'object' || value === null

export function toTreeRows(value: unknown): TreeRow[] {
  if (isLeaf(value)) return []
  const entries = Object.entries(value as object)
  const rows = entries.slice(0, MOST_FIELDS).map(([label, value]): TreeRow => {
    if (isLeaf(value)) return { label, value: String(value) }
    if (Array.isArray(value) && value.every(isLeaf)) return { label, value: value.join(', ') }
    return { label, value: `(${Object.keys(value).length})`, children: toTreeRows(value) }
  })
  if (entries.length > MOST_FIELDS) rows.push({ label: '…', value: 'more fields' })
  return rows
}
