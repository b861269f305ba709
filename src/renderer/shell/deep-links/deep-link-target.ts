import { deepLinkProtocols } from '#core/browser/allowed-url.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import type { AccountAction } from './open-account-action.ts'

/** What a link asks for: a page, or something to do with an account. */
export type DeepLinkTarget =
  | { path: string }
  | {
      action: AccountAction
      currencyId: string | undefined
      recipient: string | undefined
      amount: string | undefined
    }

const actions: readonly string[] = ['send', 'receive', 'delegate'] satisfies AccountAction[]

/** The first word of a link, where the page's own address begins with another one. */
const otherNames = new Map([
  ['portfolio', ''],
  ['discover', 'platform'],
])

/** Pages that a link from outside may open, by the first word of their address. */
const linkedPages = new Set([
  '',
  'accounts',
  'account',
  'cryptos',
  'asset',
  'assets',
  'market',
  'analytics',
  'history',
  'swap',
  'exchange',
  'earn',
  'perps',
  'borrow',
  'bank',
  'card',
  'card-new-wallet',
  'paytab',
  'platform',
  'restova',
  'contacts',
  'manager',
  'settings',
])

/** Would let a link put any site in the place of an app that the user trusts. */
const FOREIGN_APP_ADDRESS = 'customDappUrl'

/** `talisowallet://market/bitcoin?from=mail` is the page `/market/bitcoin?from=mail`. */
export function parseDeepLink(link: string): DeepLinkTarget | undefined {
  const url = URL.canParse(link) ? new URL(link) : undefined
  if (!url || !deepLinkProtocols.includes(url.protocol)) return undefined
  const words = `${url.host}/${url.pathname}`.split('/').filter(Boolean)
  if (!words.every(isPlainWord)) return undefined

  const [name = '', ...rest] = words
  const { searchParams: query } = url
  if (actions.includes(name)) {
    const read = (key: string) => query.get(key) ?? undefined
    return {
      action: name as AccountAction,
      currencyId: read('currency'),
      recipient: read('recipient'),
      amount: read('amount'),
    }
  }

  const page = otherNames.get(name) ?? name
  if (!linkedPages.has(page)) return undefined
  query.delete(FOREIGN_APP_ADDRESS)
  const path = `/${[page, ...rest].join('/')}`
  if (!hasScreen(path)) return undefined
  return { path: query.size > 0 ? `${path}?${query}` : path }
}

/** No step upwards, and nothing that the router could not decode. */
function isPlainWord(word: string): boolean {
  try {
    return !/^\.+$/.test(decodeURIComponent(word))
  } catch {
    return false
  }
}
