const secretName =
  /^(authorization|cookie|jwt|pin|cvv)$|password|secret|private_?key|seed|mnemonic|(access|refresh|auth|id|session|bearer)_?token/i

/** Queries and credentials carry keys of services; the path is enough to find a request again. */
export function urlWithoutSecrets(url: string): string {
  return url.replace(/[?#].*$/s, '').replace(/\/\/[^/@]*@/, '//')
}

export function redactSecrets(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(redactSecrets)
  if (!(data instanceof Object)) return data
  return Object.fromEntries(
    Object.entries(data).map(([name, value]) => [
      name,
      secretName.test(name) ? '[redacted]' : redactSecrets(value),
    ]),
  )
}
