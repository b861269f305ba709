import { z } from 'zod'
import { createAsyncCache, shareCalls } from '#core/async/async-cache.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { findOnService, UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { toPlainAddress } from '../address.ts'
import { askMirror, readMirrorList, type WholeNumber, wholeNumber } from './mirror-node.ts'

export type AccountRecord = {
  account: string
  balance?: { balance: WholeNumber } | null
  key?: { _type: string; key: string } | null
  /** By which contracts know it. Not always made of its number. */
  evm_address?: string | null
  deleted?: boolean | null
  receiver_sig_required?: boolean | null
  staked_node_id?: number | null
  /** Whose node it follows. Other wallets stake so. */
  staked_account_id?: string | null
  pending_reward?: WholeNumber
  /** -1 when it takes all. */
  max_automatic_token_associations?: number | null
  created_timestamp?: string | null
}

/** In tinybars. What the mirror node does not tell is no 0. */
export function readCoins({ account, balance }: AccountRecord): bigint {
  if (!balance) throw new Error(`The mirror node does not tell what ${account} holds`)
  return exactNumber.parse(balance.balance)
}

/** Undefined for a number or an address that nobody has. */
export const fetchAccount = shareCalls(async (address: string) => {
  const path = `accounts/${toPlainAddress(address)}`
  const found = await findOnService(askMirror<AccountRecord | null>(path, { transactions: false }))
  if (found === undefined || found?.account) return found
  // Taken for an account, it would have no key: another device's.
  throw new UnexpectedHttpAnswer('The mirror node tells no account')
}, toPlainAddress)

/** Screens need it at every key. */
export const fetchRecentAccount = createAsyncCache(fetchAccount, address => address, {
  ttl: 10_000,
})

/** What a key owns. Which accounts are its own does not follow from the key. */
export async function fetchAccountIds(publicKey: string): Promise<string[]> {
  const params = { 'account.publickey': publicKey, balance: false, limit: 100 }
  const accounts = (await readMirrorList('accounts', 'accounts', params)) as AccountRecord[]
  return accounts.filter(({ deleted }) => !deleted).map(({ account }) => account)
}

/** The key of an account can be changed: then money that comes to it belongs to somebody else. */
export async function isKeyOfAccount(publicKey: string, address: string): Promise<boolean> {
  const account = await fetchAccount(address)
  return !!account && !account.deleted && account.key?.key.toLowerCase() === publicKey.toLowerCase()
}

const holding = z.object({
  /** Without it there is no answer: a token that is left out would read 0. */
  token_id: z.string(),
  /** Null when nobody can tell. */
  balance: wholeNumber.nullable().catch(null),
  /** Since then the account accepts the token. */
  created_timestamp: z.string().catch(''),
  freeze_status: z.string().catch(''),
  kyc_status: z.string().catch(''),
})
export type Holding = z.infer<typeof holding>

/** The tokens that the account accepts, also those of which it has none. */
export async function fetchHoldings(address: string, token?: string): Promise<Holding[]> {
  const path = `accounts/${toPlainAddress(address)}/tokens`
  const params = { limit: 100, 'token.id': token }
  const records = await findOnService(readMirrorList('tokens', path, params))
  return z.array(holding).parse(records ?? [])
}

/** The token's issuer does not let the account pay or be paid with it. */
export const isBarred = ({ freeze_status, kyc_status }: Holding): boolean =>
  freeze_status === 'FROZEN' || kyc_status === 'REVOKED'

/** Nothing when the account does not accept the token. Screens need it at every key. */
export const findHolding = createAsyncCache(
  async (address: string, token: string) => (await fetchHoldings(address, token))[0],
  (address, token) => `${address} ${token}`,
  { ttl: 10_000 },
)
