import { Address } from '@ton/core'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { writeWalletAddress } from '../wallet-contract.ts'
import { askNode } from './ask-node.ts'

export type TonAccountInfo = {
  balance: string
  /** "uninit" and "nonexist" for a wallet that has not sent anything yet. */
  status: string
  /** The number of its next transfer. */
  seqno: number
}

export async function fetchTonAccountInfo(
  context: CoinApiContext,
  anyForm: string,
): Promise<TonAccountInfo> {
  const address = writeWalletAddress(Address.parse(anyForm))
  const account = await askNode<Omit<TonAccountInfo, 'seqno'>>(context, '/account', { address })
  const { balance, status } = account
  if (status === 'uninit' || status === 'nonexist') return { balance, status, seqno: 0 }
  const { seqno } = await askNode<{ seqno?: number }>(context, '/wallet', { address })
  return { balance, status, seqno: seqno ?? 0 }
}
