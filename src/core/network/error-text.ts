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

/** What stands beside the `error` of a refusal. An answer has more to say. */
const refusalMembers = ['error', 'message', 'status', 'statusCode', 'code', 'success']

/** Some refuse with "200 OK". Read as an answer, that would be an account with nothing in it. */
export function readHiddenRefusal(body: unknown): string | undefined {
  if (!(body instanceof Object)) return undefined
  const { error, message, result } = body as Record<string, unknown>
  // So explorers like Etherscan do. They say "NOTOK" of much else, too.
  if (message === 'NOTOK' && /rate limit/i.test(String(result))) return String(result)
  const isRefusal =
    typeof error === 'string' &&
    error !== '' &&
    Object.keys(body).every(member => refusalMembers.includes(member))
  return isRefusal ? readErrorText(body) : undefined
}
