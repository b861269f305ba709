import type { Account } from '#core/model/account.ts'
import { getAleoResources } from '../account.ts'
import { type AleoMode, hasPrivateSource } from '../modes.ts'
import type { AleoTransaction } from '../transaction.ts'

/** Both balances have one address: who pays to it moves coins to the other balance. */
export function settleMode(account: Account, transaction: AleoTransaction): AleoTransaction {
  const { mode = 'transfer_public', recipient } = transaction
  const [toOthers, toOneself]: AleoMode[] = hasPrivateSource({ mode })
    ? ['transfer_private', 'convert_private_to_public']
    : ['transfer_public', 'convert_public_to_private']
  if (mode !== toOthers && mode !== toOneself) return transaction
  const isOwn = recipient === account.freshAddress && !!getAleoResources(account)
  const settled = isOwn ? toOneself : toOthers
  return settled === transaction.mode ? transaction : { ...transaction, mode: settled }
}
