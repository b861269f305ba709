import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askAboutAccount } from './ask-node.ts'

export type XrpAccountInfo = {
  /** Nobody has funded the address yet. */
  isNewAccount: boolean
  balance: string
  /** Objects that the account owns on the ledger; each raises its reserve. */
  ownerCount: number
  /** The number of its next transaction. */
  sequence: number
  requireDestinationTag: boolean
}

type AccountAnswer = {
  account_data: { Balance: string; OwnerCount: number; Sequence: number }
  account_flags?: { requireDestinationTag?: boolean }
}

const unknownAccount: XrpAccountInfo = {
  isNewAccount: true,
  balance: '0',
  ownerCount: 0,
  sequence: 0,
  requireDestinationTag: false,
}

/** `current` also counts what no validated ledger holds yet. */
export async function fetchAccountInfo(
  context: CoinApiContext,
  address: string,
  current = false,
): Promise<XrpAccountInfo> {
  const answer = await askAboutAccount<AccountAnswer>(context, 'account_info', {
    account: address,
    ledger_index: current ? 'current' : 'validated',
  })
  if (!answer) return unknownAccount
  const { account_data: account, account_flags: flags } = answer
  if (!/^\d+$/.test(account.Balance)) throw new Error(`${account.Balance} is no balance`)
  return {
    isNewAccount: false,
    balance: account.Balance,
    ownerCount: account.OwnerCount,
    sequence: account.Sequence,
    requireDestinationTag: flags?.requireDestinationTag ?? false,
  }
}
