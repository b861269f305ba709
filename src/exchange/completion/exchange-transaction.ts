import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridgeByFamily } from '#core/bridges/bridge-lookup.ts'
import { findCoinModule } from '#core/coin-modules/coin-module-registry.ts'
import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

export type ExchangePayment = {
  /** The provider's address, as its offer has it. */
  recipient: string
  /** In the smallest unit. */
  amount: BigNumber | string
  currency: CryptoOrTokenCurrency
  /** Fees that the user chose, by the names of the family's fields. */
  customFeeConfig?: Record<string, BigNumber | string | number | null | undefined>
  /** What must go with the payment: a memo, a tag. */
  payinExtraId?: string | null
  /** Further data that the provider needs, in hexadecimal. */
  extraTransactionParameters?: string | null
  sponsored?: boolean
}

/** Whether somebody else pays the fee, as far as the transaction tells. */
export const isSponsored = (transaction: TransactionCommon): boolean | undefined =>
  (transaction as Pick<ExchangePayment, 'sponsored'>).sponsored

/** Fields in which families carry what a provider adds to the payment. */
const dataFields: Partial<Record<string, string>> = { evm: 'data', bitcoin: 'opReturnData' }

/** The payment to a provider, before its fees are known. */
export async function createExchangeTransaction(
  payment: ExchangePayment,
  account: AccountLike,
  parentAccount: Account | undefined,
): Promise<TransactionCommon> {
  const { amount, recipient, payinExtraId, extraTransactionParameters, sponsored } = payment
  const family = findFamily(payment.currency)
  const mainAccount = hasTokenAccountType(account) ? parentAccount : account
  if (!findCoinModule(family) || !mainAccount) {
    throw new Error(`No transaction strategy found for family: ${family}`)
  }
  // A payment without what the provider asked for would be lost.
  if (payinExtraId && !sendFeatures.hasMemo(mainAccount.currency))
    throw new Error(`${mainAccount.currency.id} cannot carry the memo that the provider needs`)
  if (extraTransactionParameters && hasTokenAccountType(account))
    throw new Error('A token cannot carry the data that the provider needs')
  const bridge = await getAccountBridgeByFamily(family)
  const blank = bridge.createTransaction(mainAccount)
  const fees = readCustomFees(payment.customFeeConfig)
  const patch = {
    amount: new BigNumber(amount),
    recipient,
    ...(hasTokenAccountType(account) && { subAccountId: account.id }),
    ...(payinExtraId && buildFamilyMemoPatch(family, payinExtraId, null, blank)),
    ...(extraTransactionParameters && carryData(family, extraTransactionParameters)),
    ...(Object.keys(fees).length > 0 && { ...fees, feesStrategy: 'custom' }),
    ...(sponsored !== undefined && { sponsored }),
  }
  return bridge.updateTransaction(blank, patch)
}

function findFamily(currency: CryptoOrTokenCurrency): string {
  if (!isTokenCurrency(currency)) return getCurrencyFamily(currency)
  const parent = findCryptoCurrencyById(currency.parentCurrencyId)
  if (!parent) throw new Error(`TokenCurrency missing parentCurrency family: ${currency.id}`)
  return getCurrencyFamily(parent)
}

/** Zero stands for a fee that the user did not choose. */
function readCustomFees({ utxoStrategy: _, ...config }: ExchangePayment['customFeeConfig'] = {}) {
  return Object.fromEntries(
    Object.entries(config)
      .map(([name, value]) => [name, new BigNumber(value ?? 0)] as const)
      .filter(([, value]) => value.gt(0)),
  )
}

function carryData(family: string, text: string): object {
  const field = dataFields[family]
  const data = readHex(text.replace(/^0x/, ''))
  if (!field || !data) throw new Error(`${family} cannot carry the data that the provider needs`)
  return { [field]: data }
}
