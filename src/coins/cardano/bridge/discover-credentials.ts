import { getEnv } from '#core/env/env.ts'
import type { CardanoCredential, CardanoResources } from '../account.ts'
import { deriveCredential } from '../address/account-key.ts'
import type { CardanoConfig } from '../config.ts'
import { getTransactions, type IndexedTransaction } from '../node/indexer.ts'

/** So many unused keys follow the last used one, unless a setting says otherwise. */
const USUAL_RANGE = 20

type Known = Pick<CardanoResources, 'externalCredentials' | 'internalCredentials'>

export type Discovery = Known & {
  /** Each once: a payment with change stands in the lists of both chains. */
  transactions: IndexedTransaction[]
  /** The least that an answer named: one that is behind may lack a payment. */
  blockHeight: number
}

/** Which keys of the account are in use, and all their transactions. */
export async function discoverAccountCredentials(
  config: CardanoConfig,
  xpub: string,
  account: number,
  known?: Known,
): Promise<Discovery> {
  const [external, internal] = await Promise.all([
    discoverChain(config, xpub, { account, chain: 0 }, known?.externalCredentials),
    discoverChain(config, xpub, { account, chain: 1 }, known?.internalCredentials),
  ])
  const byHash = new Map(
    [...external.transactions, ...internal.transactions].map(one => [one.hash, one]),
  )
  return {
    transactions: [...byHash.values()],
    blockHeight: Math.min(external.blockHeight, internal.blockHeight),
    externalCredentials: external.credentials,
    internalCredentials: internal.credentials,
  }
}

async function discoverChain(
  config: CardanoConfig,
  xpub: string,
  place: { account: number; chain: number },
  known: CardanoCredential[] = [],
) {
  const range = getEnv('KEYCHAIN_OBSERVABLE_RANGE') || USUAL_RANGE
  const credentials = known.map(credential => ({ ...credential }))
  const transactions: IndexedTransaction[] = []
  let blockHeight = Number.POSITIVE_INFINITY
  let unread = [...credentials, ...deriveUpTo(range)]

  while (unread.length > 0) {
    const keys = unread.map(({ key }) => key)
    const groups = Array.from({ length: Math.ceil(keys.length / range) }, (_, index) =>
      keys.slice(index * range, (index + 1) * range),
    )
    const pages = await Promise.all(groups.map(group => getTransactions(config, group)))
    for (const page of pages) {
      transactions.push(...page.transactions)
      blockHeight = Math.min(blockHeight, page.blockHeight)
    }
    const used = new Set(
      pages.flatMap(page =>
        page.transactions.flatMap(({ inputs, outputs }) =>
          [...inputs, ...outputs].map(({ paymentKey }) => paymentKey),
        ),
      ),
    )
    for (const credential of credentials) credential.isUsed ||= used.has(credential.key)
    const lastUsed = credentials.findLastIndex(({ isUsed }) => isUsed)
    unread = deriveUpTo(lastUsed + 1 + range)
  }
  return { credentials, transactions, blockHeight }

  /** Adds the missing ones, and gives them. */
  function deriveUpTo(count: number): CardanoCredential[] {
    const start = credentials.length
    for (let index = start; index < count; index++) {
      credentials.push({ ...deriveCredential(xpub, { ...place, index }), isUsed: false })
    }
    return credentials.slice(start)
  }
}
