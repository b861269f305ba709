import type { Account } from '#core/model/account.ts'

const COMPRESSED_KEY = /^0[23][0-9a-f]{64}$/i

type ReadKey = (account: Account) => string | undefined | Promise<string | undefined>

/** By family, for those whose accounts carry their public key. */
const readers: Record<string, ReadKey | undefined> = {
  cosmos: ({ xpub }) => (xpub && COMPRESSED_KEY.test(xpub) ? xpub : undefined),
  tezos: async ({ xpub, freshAddress }) =>
    (await import('#coins/tezos/address.ts')).normalizePublicKey(xpub, freshAddress),
}

export async function getAccountPublicKey(account: Account): Promise<string> {
  const publicKey = await readers[account.currency.family]?.(account)
  if (!publicKey) throw new Error('account.getPublicKey not implemented')
  return publicKey
}
