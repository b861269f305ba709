import { readFile } from 'node:fs/promises'
import { crc32 } from 'node:zlib'
import { writeFileAtomically } from '#desktop/system/atomic-write.ts'

/**
 * The values of one namespace by top-level key, each as its JSON text in bytes. A change of one
 * value leaves the others as they are: nothing is encoded twice.
 */
export type StoredValues = ReadonlyMap<string, Uint8Array>

type Footer = { index: [key: string, start: number, end: number][]; checksum: number }

/**
 * The file is one JSON object with the member `data`. Its last line says where each value lies, so
 * that reading it needs no parser as long as the checksum holds.
 */
export async function writeNamespaceFile(
  path: string,
  values: StoredValues,
  oldPath?: string,
): Promise<void> {
  const chunks: Uint8Array[] = []
  const footer: Footer = { index: [], checksum: 0 }
  let length = 0
  const append = (chunk: Uint8Array) => {
    chunks.push(chunk)
    length += chunk.length
    footer.checksum = crc32(chunk, footer.checksum)
  }

  append(Buffer.from('{"data":{'))
  for (const [key, value] of values) {
    append(Buffer.from(`${footer.index.length ? ',' : ''}${JSON.stringify(key)}:`))
    footer.index.push([key, length, length + value.length])
    append(value)
  }
  append(Buffer.from('}'))
  chunks.push(Buffer.from(`\n,${JSON.stringify(footer).slice(1)}`))
  await writeFileAtomically(path, chunks, oldPath)
}

export type NamespaceFile = {
  values: StoredValues
  /** False when the file breaks its own checksum: a person or a failing disk has changed it. */
  isIntact: boolean
}

/** Gives nothing when there is no file; throws a `SyntaxError` when its content is damaged. */
export async function readNamespaceFile(path: string): Promise<NamespaceFile | undefined> {
  const bytes = await readFile(path).catch(error => {
    if (error.code === 'ENOENT') return undefined
    throw error
  })
  const values = bytes && valuesByIndex(bytes)
  return values ? { values, isIntact: true } : bytes && readByParser(bytes)
}

function valuesByIndex(bytes: Buffer): StoredValues | undefined {
  const end = bytes.lastIndexOf('\n,')
  const footer = end < 0 ? undefined : parseFooter(bytes.toString('utf8', end + 2))
  if (footer?.checksum !== crc32(bytes.subarray(0, end))) return undefined
  return new Map(footer.index.map(([key, start, stop]) => [key, bytes.subarray(start, stop)]))
}

function parseFooter(text: string): Footer | undefined {
  try {
    return JSON.parse(`{${text}`)
  } catch {
    return undefined // the file was not written here: the parser decides
  }
}

/** For files that another program wrote, without a checksum, or that someone changed. */
function readByParser(bytes: Buffer): NamespaceFile {
  const file = JSON.parse(bytes.toString('utf8'))
  const data: unknown = file?.data
  if (!(data instanceof Object) || Array.isArray(data)) throw new SyntaxError('no "data" object')
  const values = new Map(
    Object.entries(data).map(([key, value]) => [key, Buffer.from(JSON.stringify(value))]),
  )
  return { values, isIntact: !('checksum' in file) }
}
