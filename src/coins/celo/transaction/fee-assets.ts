import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { CustomFees } from '#core/model/send-features.ts'
import { findFeeToken } from '../node/fee-currencies.ts'
import type { CeloTransaction } from '../transaction.ts'

type FeeFields = Pick<CeloTransaction, 'subAccountId'> &
  Pick<CeloTransaction, 'feeCurrency' | 'feeCurrencyUnwrapped' | 'feeCurrencyAccountId'>

/** CELO, and what the account has of the tokens that can take its place. */
export const feeAssets: CustomFees['assets'] = {
  getOptions: ({ account }) => [
    { id: account.currency.id, currency: account.currency, balance: account.spendableBalance },
    ...listFeeAccounts(account).map(({ id, token, spendableBalance }) => ({
      id,
      currency: token,
      balance: spendableBalance,
    })),
  ],
  getSelectedOptionId: transaction =>
    (transaction as CeloTransaction).feeCurrencyAccountId ?? 'celo',
  buildSelectionPatch: (id, { account }) =>
    chooseFeeAccount(listFeeAccounts(account).find(option => option.id === id)),
}

/** Nothing, or a token that pays no fees, stands for CELO. */
export function chooseFeeAccount(account?: TokenAccount): FeeFields {
  const known = findFeeToken(account?.token.contractAddress)
  if (!account || !known)
    return { feeCurrency: null, feeCurrencyUnwrapped: null, feeCurrencyAccountId: null }
  const { contractAddress, adapterAddress = contractAddress } = known
  return {
    feeCurrency: adapterAddress,
    feeCurrencyUnwrapped: contractAddress,
    feeCurrencyAccountId: account.id,
  }
}

export function listFeeAccounts(account: Account): TokenAccount[] {
  return listTokenAccounts(account).filter(
    ({ token, balance }) => balance.gt(0) && findFeeToken(token.contractAddress),
  )
}

/** CELO, or the token that the operation names. */
export function findPaidFeesCurrency(
  { extra }: Operation,
  account: Account,
): CryptoOrTokenCurrency | undefined {
  const { feeCurrencyAddress } = (extra ?? {}) as { feeCurrencyAddress?: string }
  if (!feeCurrencyAddress) return account.currency
  const contract = findFeeToken(feeCurrencyAddress)?.contractAddress
  return listTokenAccounts(account).find(
    ({ token }) => token.contractAddress.toLowerCase() === contract,
  )?.token
}
