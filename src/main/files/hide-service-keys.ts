import { getAllEnvs } from '#core/env/env.ts'

const address = /^([a-z][\w+.-]*:\/\/)(?:[^/?#@]*@)?([^/?#]+)(.*)$/is
/** Shorter ones, such as the number of a chain, name nobody. */
const SHORTEST_KEY = 8

/**
 * Addresses of services often carry the key of whoever uses them, in the path or behind it. Gives a
 * function that shows no more of them than the host, wherever they stand in a text.
 */
export function createKeyHider(settings: unknown = getAllEnvs()): (text: string) => string {
  const hidden = new Map<string, string>()
  for (const text of listTexts(settings)) {
    const [whole, scheme = '', host = '', rest = ''] = address.exec(text) ?? []
    if (!whole || (whole === scheme + host + rest && /^\/*$/.test(rest))) continue
    const shown = `${scheme}${host}/…`
    const [path = '', query = ''] = rest.split(/[?#](.*)/s)
    hidden.set(whole, shown)
    // Requests are logged without credentials and query, and add paths of their own.
    if (path.length > 1) hidden.set(scheme + host + path.replace(/\/+$/, ''), shown)
    for (const value of new URLSearchParams(query).values()) {
      if (value.length >= SHORTEST_KEY) hidden.set(value, '…')
    }
  }
  // The longest first: the others may be parts of it.
  const places = [...hidden].sort(([a], [b]) => b.length - a.length)
  return text => places.reduce((rest, [place, shown]) => rest.replaceAll(place, shown), text)
}

function listTexts(value: unknown): string[] {
  if (typeof value === 'string') return [value]
  return value instanceof Object ? Object.values(value).flatMap(listTexts) : []
}
