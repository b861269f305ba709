import { BigNumber } from '#core/amounts/big-number.ts'
import { toError } from '#core/errors/typed-error.ts'
import type {
  CardanoDelegation,
  CardanoProtocolParams,
  CardanoToken,
  CardanoUtxo,
} from '../account.ts'
import type { KeyCredential } from '../address/account-key.ts'
import { readAddress } from '../address/address-text.ts'
import { CardanoNotEnoughFunds, CardanoTransactionTooLarge } from '../errors.ts'
import type { CardanoNetworkParameters } from '../network-parameters.ts'
import type { CardanoTransaction } from '../transaction.ts'
import {
  type LibraryAddress,
  type LibraryInput,
  type LibraryTransaction,
  parseAddress,
  parseOwnAddress,
  toLibraryNumber,
  toLibraryTokens,
} from './library.ts'

/** Who pays, and with what. */
export type Payer = {
  utxos: CardanoUtxo[]
  /** Owns the stake, and takes what is left. */
  stake: KeyCredential
  change: KeyCredential
  delegation?: CardanoDelegation | undefined
  /** The token that is sent, and how much of it. */
  token?: CardanoToken | undefined
}

/** A transaction that is being built. */
export type Draft = Payer & {
  built: LibraryTransaction
  transaction: CardanoTransaction
  params: CardanoProtocolParams
  network: CardanoNetworkParameters
  changeAddress: LibraryAddress
}

/** Takes as many outputs as are needed, in their order, and adds the change and the fee. */
export function balance({ built, changeAddress }: Draft, utxos: CardanoUtxo[]): void {
  if (utxos.length === 0) throw new CardanoNotEnoughFunds()
  try {
    built.prepareTransaction({ inputs: utxos.map(toInput), changeAddress })
  } catch (thrown) {
    const { message } = toError(thrown)
    if (/^not enough (ada|tokens)/i.test(message)) throw new CardanoNotEnoughFunds()
    if (/^tx size limit/i.test(message)) throw new CardanoTransactionTooLarge()
    throw thrown
  }
}

export const toInput = (utxo: CardanoUtxo): LibraryInput => ({
  txId: utxo.hash,
  index: utxo.index,
  amount: toLibraryNumber(utxo.amount),
  tokens: toLibraryTokens(utxo.tokens),
  address: parseOwnAddress(utxo.address, utxo.paymentCredential),
})

/** Largest first. */
export const sortBy = (utxos: CardanoUtxo[], measure: (utxo: CardanoUtxo) => BigNumber) =>
  utxos.toSorted((a, b) => measure(b).comparedTo(measure(a)) ?? 0)

export const byCoins = (utxos: CardanoUtxo[]) => sortBy(utxos, ({ amount }) => amount)

export function parseRecipient({ transaction, network }: Draft): LibraryAddress {
  const hex = readAddress(transaction.recipient, network.networkId)
  if (!hex) throw new Error('cardano: the recipient is no address of this network')
  return parseAddress(hex)
}

const LOVELACE_DIGITS = 6

/** For the texts of errors. */
export const toAda = (lovelace: BigNumber.Value): string =>
  new BigNumber(lovelace).shiftedBy(-LOVELACE_DIGITS).toFixed()
