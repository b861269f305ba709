const accountIds = /[a-z][a-z0-9_]*:\d+:[^\s"',\]})]*/g
const REDACTED = '[redacted]'
const PUBLIC_KEY = 3
const CUSTOM_DATA = 5

/** Takes out of a text what would tell whose accounts it speaks of. */
export function redactAccountIds(text: string): string {
  return text.replace(accountIds, redactAccountId)
}

function redactAccountId(id: string): string {
  const tokenStart = id.lastIndexOf('+')
  const [account, token] =
    tokenStart < 0 ? [id, ''] : [id.slice(0, tokenStart), id.slice(tokenStart)]
  const fields = account.split(':')
  if (fields.length < 5) return id
  const isSecret = (index: number) => index === PUBLIC_KEY || index === CUSTOM_DATA
  return fields.map((field, index) => (isSecret(index) ? REDACTED : field)).join(':') + token
}
