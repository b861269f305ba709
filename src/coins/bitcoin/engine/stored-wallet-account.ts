import type { WalletAccount } from '../account.ts'
import { createAccountRawHooks } from '../account-raw.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'
import type { AddressHistory, ConfirmedTransaction } from './address-history.ts'
import type { Branches, XpubEngine } from './xpub-engine.ts'

/** Plain data. Addresses name their transactions by the place in one list, which many of them share. */
export type StoredWalletAccount = {
  params: WalletAccount['params']
  xpub: Pick<XpubEngine, 'xpub' | 'currentBlockHeight' | 'freshAddress' | 'freshAddressIndex'>
  transactions: ExplorerTransaction[]
  branches: StoredHistory[][]
}

type StoredHistory = { address: string; confirmed: number[]; pending: number[] }

export function exportToSerializedAccountSync({
  params,
  xpub: engine,
}: WalletAccount): StoredWalletAccount {
  const { xpub, currentBlockHeight, freshAddress, freshAddressIndex, branches } = engine
  const transactions: ExplorerTransaction[] = []
  const places = new Map<string, number>()
  const toPlace = (transaction: ExplorerTransaction) => {
    const key = `${transaction.id} ${transaction.block?.hash}`
    const place = places.get(key) ?? transactions.push(transaction) - 1
    places.set(key, place)
    return place
  }
  const storeHistory = ({ address, confirmed, pending }: AddressHistory): StoredHistory => ({
    address,
    confirmed: confirmed.map(toPlace),
    pending: pending.map(toPlace),
  })
  return {
    params,
    xpub: { xpub, currentBlockHeight, freshAddress, freshAddressIndex },
    branches: branches.map(histories => histories.map(storeHistory)),
    transactions,
  }
}

export function importFromSerializedAccountSync(stored: StoredWalletAccount): WalletAccount {
  const { params, xpub, transactions, branches } = stored
  const restoreHistory = ({ address, confirmed, pending }: StoredHistory): AddressHistory => ({
    address,
    confirmed: confirmed.map(place => transactions[place] as ConfirmedTransaction),
    pending: pending.map(place => transactions[place] as ExplorerTransaction),
  })
  const [receive = [], change = []] = branches.map(histories => histories.map(restoreHistory))
  const restored: Branches = [receive, change]
  return {
    params,
    xpub: {
      ...xpub,
      currencyId: params.currency,
      derivationMode: params.derivationMode,
      branches: restored,
    },
  }
}

export const accountRawHooks = createAccountRawHooks({
  exportToSerializedAccountSync,
  importFromSerializedAccountSync,
})
