import type { Account } from '#core/model/account.ts'

const COMPRESSED_KEY = /^0[23][0-9a-f]{64}$/i

/** By family, for those whose accounts carry their public key. Tezos comes with its chain. */
const readers: Record<string, ((account: Account) => string | undefined) | undefined> = {
  cosmos: ({ xpub }) => (xpub && COMPRESSED_KEY.test(xpub) ? xpub : undefined),
}

export async function getAccountPublicKey(account: Account): Promise<string> {
  const publicKey = readers[account.currency.family]?.(account)
  if (!publicKey) throw new Error('account.getPublicKey not implemented')
  return publicKey
}
