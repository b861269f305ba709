import type { BigNumber } from '#core/amounts/big-number.ts'
import type { TokenAccount } from '#core/model/account.ts'
import type {
  CardanoAccount,
  CardanoProtocolParams,
  CardanoToken,
  CardanoUtxo,
} from '../account.ts'
import { CardanoMinAmountError, CardanoTransactionTooLarge } from '../errors.ts'
import { getAssetId, getAssetIdOfToken, mergeTokens, splitAssetId, sumAmounts } from '../tokens.ts'
import type { CardanoTransaction } from '../transaction.ts'
import { balance, byCoins, type Draft, parseRecipient, sortBy, toAda, toInput } from './draft.ts'
import {
  fromLibraryNumber,
  getLeastCoins,
  type LibraryAddress,
  splitTokens,
  toLibraryNumber,
  toLibraryTokens,
} from './library.ts'

export function payCoins(draft: Draft): void {
  const { built, transaction, utxos } = draft
  const amount = toLibraryNumber(transaction.amount)
  built.addOutput({ address: parseRecipient(draft), amount, tokens: [] })
  const ordered = byCoins(utxos)
  const isPlain = ({ tokens }: CardanoUtxo) => tokens.length === 0
  balance(draft, [...ordered.filter(isPlain), ...ordered.filter(utxo => !isPlain(utxo))])
}

/** The tokens stay in the account, and with them the coins that they need. */
export function payEverything(draft: Draft): void {
  const { built, params, changeAddress, utxos } = draft
  const address = parseRecipient(draft)
  for (const utxo of utxos) built.addInput(toInput(utxo))
  const kept = keepTokens(mergeTokens(utxos.flatMap(({ tokens }) => tokens)), changeAddress, params)
  for (const { amount, tokens } of kept) {
    const output = { amount: toLibraryNumber(amount), tokens: toLibraryTokens(tokens) }
    built.addOutput({ ...output, address: changeAddress })
  }

  const rest = sumAmounts(utxos).minus(sumAmounts(kept))
  const fee = built.calculateFee([{ address, amount: toLibraryNumber(rest.abs()), tokens: [] }])
  const amount = rest.minus(fromLibraryNumber(fee))
  const least = getLeastCoins(address, [], params.utxoCostPerByte)
  if (amount.lt(least)) throw new CardanoMinAmountError(undefined, { amount: toAda(least) })
  built.setFee(fee)
  built.addOutput({ address, amount: toLibraryNumber(amount), tokens: [] })
  if (built.calculateTxSize() > Number(params.maxTxSize)) throw new CardanoTransactionTooLarge()
}

export function payToken(draft: Draft): void {
  const { built, params, token, utxos } = draft
  if (!token) throw new Error('TokenAccount not found')
  const address = parseRecipient(draft)
  const amount = toLibraryNumber(getLeastCoins(address, [token], params.utxoCostPerByte))
  built.addOutput({ address, amount, tokens: toLibraryTokens([token]) })

  const countIn = ({ tokens }: CardanoUtxo) =>
    sumAmounts(tokens.filter(other => getAssetId(other) === getAssetId(token)))
  const holders = sortBy(
    utxos.filter(utxo => countIn(utxo).gt(0)),
    countIn,
  )
  balance(draft, [...holders, ...byCoins(utxos.filter(utxo => countIn(utxo).isZero()))])
}

export function getPaidToken(
  account: CardanoAccount,
  { subAccountId, useAllAmount, amount }: CardanoTransaction,
): CardanoToken {
  const { token, balance } = getTokenAccount(account, subAccountId)
  return { ...splitAssetId(getAssetIdOfToken(token)), amount: useAllAmount ? balance : amount }
}

export function getTokenAccount(
  { subAccounts = [] }: CardanoAccount,
  id: string | null | undefined,
): TokenAccount {
  const found = subAccounts.find(subAccount => subAccount.id === id)
  if (!found) throw new Error('TokenAccount not found')
  return found
}

/** Outputs that hold nothing but the tokens and the coins that these need beside them. */
export const keepTokens = (
  tokens: CardanoToken[],
  address: LibraryAddress,
  params: CardanoProtocolParams,
): { amount: BigNumber; tokens: CardanoToken[] }[] =>
  splitTokens(tokens, params).map(set => ({
    amount: getLeastCoins(address, set, params.utxoCostPerByte),
    tokens: set,
  }))
