/** The first that holds a text is the answer, so the plainest stand first. */
const members = ['message', 'error_message', 'msg', 'error', 'errors', 'detail', 'reason', 'id']
const longest = 1000

/** What a service says about its refusal, wherever it puts that in the body. */
export function readErrorText(body: unknown): string | undefined {
  if (typeof body === 'string') {
    const text = body.trim()
    return text && !text.startsWith('<') ? text.slice(0, longest) : undefined
  }
  if (Array.isArray(body)) return readErrorText(body[0])
  if (!(body instanceof Object)) return undefined
  const fields = body as Record<string, unknown>
  for (const member of members) {
    const text = readErrorText(fields[member])
    if (text) return text
  }
  return undefined
}
