import type { Account } from '#core/model/account.ts'
import { getAleoResources } from '../account.ts'
import { type AleoMode, aleoModes, hasPrivateSource } from '../modes.ts'
import type { AleoTransaction } from '../transaction.ts'

type Transfer = { toOthers: AleoMode; toOneself: AleoMode }
type Transfers = Record<'fromPublic' | 'fromPrivate', Transfer>

const coinTransfers: Transfers = {
  fromPublic: { toOthers: 'transfer_public', toOneself: 'convert_public_to_private' },
  fromPrivate: { toOthers: 'transfer_private', toOneself: 'convert_private_to_public' },
}
const tokenTransfers: Transfers = {
  fromPublic: { toOthers: 'transfer_token_public', toOneself: 'convert_token_public_to_private' },
  fromPrivate: { toOthers: 'transfer_token_private', toOneself: 'convert_token_private_to_public' },
}

/** Both balances have one address: who pays to it moves coins to the other balance. */
export function settleMode(account: Account, transaction: AleoTransaction): AleoTransaction {
  const { mode = 'transfer_public', recipient, subAccountId } = transaction
  if (!aleoModes[mode]?.calls.startsWith('transfer_')) return transaction
  const transfers = subAccountId ? tokenTransfers : coinTransfers
  const side = hasPrivateSource({ mode }) ? transfers.fromPrivate : transfers.fromPublic
  const isOwn = recipient === account.freshAddress && !!getAleoResources(account)
  const settled = isOwn ? side.toOneself : side.toOthers
  return settled === transaction.mode ? transaction : { ...transaction, mode: settled }
}
