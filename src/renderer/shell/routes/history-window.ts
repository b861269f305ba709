import { getAccountAlias } from '#core/accounts/account-alias.ts'

/** `zovirar:2:bitcoin:xpub…:segwit`, or that of a token account. */
const accountId = /^[a-z]\w*:\d+:\w+:[^\s:]+:\S*$/i
const separators = /([/?&=,#]|%2C)/i

/**
 * The window as the router sees it. The browser keeps addresses and their state on the disk, in the
 * clear, and an account id holds the public key that shows all payments. So aliases stand in its place
 * there. Pages find the ids again in their state; what an address names, they look up by
 * `useAccountIdByAlias`.
 */
export function createHistoryWindow(findAccountId: (alias: string) => string | undefined): Window {
  const { document, location, history } = window
  const show = (text: string) => findAccountId(text) ?? text
  const write =
    (kind: 'pushState' | 'replaceState') => (state: unknown, unused: string, url?: string) =>
      history[kind](mapTexts(state, hideAccountIds), unused, url && hideAccountIds(url))

  const view = {
    document,
    location,
    addEventListener: window.addEventListener.bind(window),
    removeEventListener: window.removeEventListener.bind(window),
    history: {
      get state() {
        return mapTexts(history.state, show)
      },
      pushState: write('pushState'),
      replaceState: write('replaceState'),
      go: (steps: number) => history.go(steps),
    },
  }
  return view as object as Window
}

/** A text may be an id, or an address that names some. */
function hideAccountIds(text: string): string {
  if (accountId.test(text)) return getAccountAlias(text)
  const pieces = text.split(separators).map(piece => {
    const id = decode(piece)
    return accountId.test(id) ? getAccountAlias(id) : piece
  })
  return pieces.join('')
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // a percent sign of its own
  }
}

/** The same value with other texts; keys of objects stay. */
function mapTexts(value: unknown, change: (text: string) => string): unknown {
  if (typeof value === 'string') return change(value)
  if (Array.isArray(value)) return value.map(item => mapTexts(item, change))
  if (!(value instanceof Object) || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [key, mapTexts(item, change)]),
  )
}
