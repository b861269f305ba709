type Branch = Record<string, unknown>

const dangerous = ['__proto__', 'prototype', 'constructor']

/**
 * The pieces of a dotted path; a backslash keeps the dot after it in the name. Gives nothing for a
 * path that is empty somewhere or leads out of plain data.
 */
export function parseKeyPath(path: string): [string, ...string[]] | undefined {
  const pieces = path.split(/(?<!\\)\./).map(piece => piece.replaceAll('\\.', '.'))
  const usable = pieces.every(piece => piece !== '' && !dangerous.includes(piece))
  return usable ? (pieces as [string, ...string[]]) : undefined
}

export function valueAt(root: unknown, path: string[]): unknown {
  return path.reduce(
    (branch, piece) =>
      isBranch(branch) && Object.hasOwn(branch, piece) ? branch[piece] : undefined,
    root,
  )
}

/** A copy that holds the value; missing steps become records. Without a value the key goes. */
export function withValueAt(root: unknown, path: string[], value: unknown): unknown {
  const [piece, ...rest] = path
  if (piece === undefined) return value
  const copy = (Array.isArray(root) ? [...root] : isBranch(root) ? { ...root } : {}) as Branch
  const next = withValueAt(copy[piece], rest, value)
  if (next === undefined) delete copy[piece]
  else copy[piece] = next
  return copy
}

function isBranch(value: unknown): value is Branch {
  return typeof value === 'object' && value !== null
}
