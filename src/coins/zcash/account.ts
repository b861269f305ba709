import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { ZcashPrivateInfo } from './private-info.ts'

/** The transparent side is that of a Bitcoin account. */
export type ZcashAccount = BitcoinAccount & { privateInfo?: ZcashPrivateInfo }

export function getTransparentBalance({ bitcoinResources }: ZcashAccount): BigNumber {
  return BigNumber.sum(0, ...(bitcoinResources?.utxos ?? []).map(({ value }) => value))
}
