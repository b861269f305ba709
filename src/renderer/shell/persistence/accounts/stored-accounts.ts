import { checkAccountSupport } from '#core/accounts/account-state.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import type { WithheldAccount } from '#renderer/shell/store/application.slice.ts'
import {
  type AccountWithUserData,
  type StoredAccountEntry,
  storedAccountCodec,
} from './stored-account.ts'

/** Entries that this run cannot show. They go back into the list as they came. */
let withheld: StoredAccountEntry[] = []
let isDamaged = false

/** Of a damaged list the user hears elsewhere. */
export const listWithheldAccounts = (): WithheldAccount[] =>
  isDamaged ? [] : withheld.map(entry => ({ id: entry?.data?.id, isNewer: isNewer(entry) }))

/** Whether something else than a list was stored. It is kept whole, as one of the entries. */
export const isAccountListDamaged = () => isDamaged

/** The key "accounts": what is stored, and what the app works with. */
export const storedAccountsCodec = {
  /** Null while the list is encrypted. */
  async get(stored: unknown): Promise<AccountWithUserData[] | null> {
    if (typeof stored === 'string' && !(await getWindowBridge().db.hasBeenDecrypted())) return null
    isDamaged = !Array.isArray(stored ?? [])
    const entries = (isDamaged ? [stored] : (stored ?? [])) as StoredAccountEntry[]
    const accounts = await Promise.all(entries.map(decode))
    withheld = entries.filter((_, index) => !accounts[index])
    return accounts.filter(account => account !== undefined)
  },

  async set(accounts: AccountWithUserData[] | undefined = []): Promise<StoredAccountEntry[]> {
    const entries = (await Promise.all(accounts.map(encodeOrKeep))).filter(entry => !!entry)
    const ids = new Set(entries.map(({ data }) => data.id))
    // The user may have added one of them again.
    return [...entries, ...withheld.filter(entry => !ids.has(entry?.data?.id))]
  },
}

const isNewer = (entry: StoredAccountEntry) => entry?.version > storedAccountCodec.version

/** The last state of each account that could be written. */
const lastEntries = new Map<string, StoredAccountEntry>()

/** An account's id without its type and version, which a sync brings up to date. */
const lastingId = ({ id }: Account) => id.split(':').slice(2).join(':')

async function decode(entry: StoredAccountEntry): Promise<AccountWithUserData | undefined> {
  if (isNewer(entry)) return undefined
  try {
    const decoded = await storedAccountCodec.decode(entry)
    const problem = checkAccountSupport(decoded[0])
    if (!problem) {
      lastEntries.set(lastingId(decoded[0]), entry)
      if (entry.version === storedAccountCodec.version) rememberEntry(decoded, entry)
      return decoded
    }
    appLogger.warn(`dropping account ${decoded[0].id}: ${problem.message}`)
  } catch (error) {
    const { currencyId } = entry?.data ?? {}
    appLogger.critical(error, 'a stored account cannot be read', { currencyId })
  }
  return undefined
}

type Encoded = { userData: string; entry: StoredAccountEntry | Promise<StoredAccountEntry> }
const encodedAccounts = new WeakMap<Account, Encoded>()

function rememberEntry(
  [account, userData]: AccountWithUserData,
  entry: StoredAccountEntry | Promise<StoredAccountEntry>,
): void {
  encodedAccounts.set(account, { userData: JSON.stringify(userData), entry })
}

/** An account that cannot be written stays as it was stored, and all others are stored nevertheless. */
async function encodeOrKeep(pair: AccountWithUserData): Promise<StoredAccountEntry | undefined> {
  const [account] = pair
  try {
    const entry = await encode(pair)
    lastEntries.set(lastingId(account), entry)
    return entry
  } catch (error) {
    const { id: currencyId } = account.currency
    appLogger.error('an account cannot be stored', { currencyId }, error)
    return lastEntries.get(lastingId(account))
  }
}

/** Gives the same entry as long as nothing changed: one account must not cost as much as all. */
function encode([account, userData]: AccountWithUserData) {
  const known = encodedAccounts.get(account)
  if (known?.userData === JSON.stringify(userData)) return known.entry
  const entry = storedAccountCodec.encode(account, userData)
  rememberEntry([account, userData], entry)
  entry.catch(() => encodedAccounts.delete(account))
  return entry
}
