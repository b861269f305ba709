import type { Protocol } from 'devtools-protocol'

type Headers = Protocol.Fetch.HeaderEntry[]

/**
 * An embedded app is a page of its own that merely looks like a frame: headers with which it
 * refuses to be framed do not apply. Gives nothing when there is none among them.
 */
export function allowFraming(headers: Headers): Headers | undefined {
  const allowed = headers
    .filter(({ name }) => !/^x-frame-options$/i.test(name))
    .map(({ name, value }) => ({ name, value: withoutFrameAncestors(name, value) }))
  const isSame =
    allowed.length === headers.length &&
    allowed.every(({ value }, index) => value === headers[index]?.value)
  return isSame ? undefined : allowed
}

function withoutFrameAncestors(name: string, value: string): string {
  if (!/^content-security-policy$/i.test(name)) return value
  return value.replace(/(^|;|,)\s*frame-ancestors[^;,]*/gi, '$1')
}
