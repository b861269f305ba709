import { BigNumber } from '#core/amounts/big-number.ts'
import {
  type AccountKey,
  type AddressBranch,
  CHANGE,
  KaspaAddressDeriver,
  RECEIVE,
} from '../address-deriver.ts'
import { fetchActivity, fetchBalances, fetchUtxos, type KaspaUtxo } from '../node/indexer.ts'

export type KaspaAddressInfo = {
  type: AddressBranch
  index: number
  address: string
  balance: BigNumber
  /** It has a balance, or had one. */
  active: boolean
  /** Of its last transaction, in milliseconds. */
  timestamp?: number
}

export type KaspaAccountAddresses = {
  usedReceiveAddresses: KaspaAddressInfo[]
  usedChangeAddresses: KaspaAddressInfo[]
  nextReceiveAddress: KaspaAddressInfo
  nextChangeAddress: KaspaAddressInfo
  totalBalance: BigNumber
  spendableBalance: BigNumber
}

export type AccountUtxo = KaspaUtxo & { accountType: AddressBranch; accountIndex: number }

const BATCH_SIZE = 200
/** So many unused addresses in a row mean that the later ones are unused too. */
const GAP = 20

export async function scanKaspaAddresses(
  key: AccountKey,
  startIndex = 0,
): Promise<KaspaAccountAddresses> {
  const deriver = new KaspaAddressDeriver(key)
  const receive = await scanBranch(deriver, RECEIVE, startIndex)
  const change = await scanBranch(deriver, CHANGE, startIndex)
  const totalBalance = receive.balance.plus(change.balance)
  return {
    usedReceiveAddresses: receive.used,
    usedChangeAddresses: change.used,
    nextReceiveAddress: receive.next,
    nextChangeAddress: change.next,
    totalBalance,
    spendableBalance: totalBalance,
  }
}

async function scanBranch(deriver: KaspaAddressDeriver, type: AddressBranch, startIndex: number) {
  const used: KaspaAddressInfo[] = []
  for (let start = startIndex; ; start += BATCH_SIZE) {
    const batch = await readAddresses(
      Array.from({ length: BATCH_SIZE }, (_, position) => {
        const index = start + position
        return { type, index, address: deriver.getAddress(type, index) }
      }),
    )
    used.push(...batch.filter(({ active }) => active))
    if (batch.slice(-GAP).some(({ active }) => active)) continue
    const next = batch[batch.findLastIndex(({ active }) => active) + 1] as KaspaAddressInfo
    return { used, next, balance: BigNumber.sum(0, ...used.map(({ balance }) => balance)) }
  }
}

async function readAddresses(
  derived: Pick<KaspaAddressInfo, 'type' | 'index' | 'address'>[],
): Promise<KaspaAddressInfo[]> {
  const addresses = derived.map(({ address }) => address)
  const balances = await fetchBalances(addresses)
  const activity = new Map((await fetchActivity(addresses)).map(one => [one.address, one]))
  return derived.map(info => {
    const balance = new BigNumber(balances.get(info.address) ?? 0)
    const { active = false, lastTxBlockTime } = activity.get(info.address) ?? {}
    return {
      ...info,
      balance,
      active: active || balance.gt(0),
      ...(active && lastTxBlockTime && { timestamp: lastTxBlockTime }),
    }
  })
}

export async function getKaspaUtxos(
  key: AccountKey,
): Promise<{ utxos: AccountUtxo[]; accountAddresses: KaspaAccountAddresses }> {
  const accountAddresses = await scanKaspaAddresses(key)
  const { usedReceiveAddresses, usedChangeAddresses } = accountAddresses
  const owners = new Map(
    [...usedReceiveAddresses, ...usedChangeAddresses].map(info => [info.address, info]),
  )
  const utxos = (await fetchUtxos([...owners.keys()])).map(utxo => {
    const owner = owners.get(utxo.address)
    if (!owner) throw new Error(`Address ${utxo.address} not found in addresses set.`)
    return { ...utxo, accountType: owner.type, accountIndex: owner.index }
  })
  return { utxos, accountAddresses }
}
