import { UnexpectedHttpAnswer } from './network-errors.ts'

type ParamValue = string | number | boolean | bigint | Date | null | undefined
export type Params = Record<string, ParamValue | readonly ParamValue[]>

type Address = { url: string; params?: Params; paramsSerializer?: (params: Params) => string }

export function requestUrl({ url, params, paramsSerializer = serializeParams }: Address): string {
  const query = params ? paramsSerializer(params) : ''
  if (!query) return url
  const [address, fragment] = url.split('#', 2)
  const separator = address?.includes('?') ? '&' : '?'
  return `${address}${separator}${query}${fragment === undefined ? '' : `#${fragment}`}`
}

function serializeParams(params: Params): string {
  const query = new URLSearchParams()
  for (const [key, given] of Object.entries(params))
    for (const value of Array.isArray(given) ? given : [given])
      if (value !== undefined && value !== null)
        query.append(key, value instanceof Date ? value.toISOString() : String(value))
  return query.toString()
}

export function encodeBody(data: unknown): { body?: BodyInit; contentType?: string } {
  if (data === undefined || data === null) return {}
  // JSON-RPC clients hand over text that is JSON already.
  if (typeof data === 'string') return { body: data, contentType: 'application/json' }
  if (isSentAsItIs(data)) return { body: data }
  return { body: JSON.stringify(data), contentType: 'application/json' }
}

function isSentAsItIs(data: unknown): data is BodyInit {
  return [Uint8Array, ArrayBuffer, Blob, FormData, URLSearchParams].some(
    kind => data instanceof kind,
  )
}

/** In bytes. A page that has to hold more stands still. */
const LARGEST_ANSWER = 32 * 1024 * 1024

/** An answer that never ends must not take all memory. */
export async function readBytes({ status, body }: Response): Promise<Uint8Array<ArrayBuffer>> {
  const chunks: Uint8Array[] = []
  let length = 0
  const reader = body?.getReader()
  for (let read = await reader?.read(); read?.value; read = await reader?.read()) {
    chunks.push(read.value)
    length += read.value.length
    if (length <= LARGEST_ANSWER) continue
    void reader?.cancel()
    throw new UnexpectedHttpAnswer('the answer is too large', { status })
  }
  const bytes = new Uint8Array(length)
  let start = 0
  for (const chunk of chunks) {
    bytes.set(chunk, start)
    start += chunk.length
  }
  return bytes
}

/**
 * JSON whatever its label, since several nodes send it as text; other answers stay text. A page, such as
 * that of a hotel's network, or the half of an answer is none.
 */
export async function readBody(response: Response, exactNumbers = false): Promise<unknown> {
  const text = new TextDecoder().decode(await readBytes(response))
  const isJson = /[/+]json\b/i.test(response.headers.get('Content-Type') ?? '')
  const isStructured = /^\s*[<{[]/.test(text)
  if (!isJson && !isStructured) return text
  try {
    return JSON.parse(exactNumbers ? quoteLongNumbers(text) : text)
  } catch {
    // Without a status: like silence, it says nothing about what was asked or sent.
    if (response.ok && isStructured)
      throw new UnexpectedHttpAnswer('the answer is a page, or cut off')
    return text
  }
}

/** Numbers of 16 digits and more would lose the last ones. What looks like them in texts stays. */
function quoteLongNumbers(json: string): string {
  const textOrNumber = /"(?:[^"\\]|\\.)*"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?/g
  return json.replace(textOrNumber, part => (/^-?\d{16,}$/.test(part) ? `"${part}"` : part))
}
