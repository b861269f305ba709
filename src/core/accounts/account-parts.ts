import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type {
  CryptoCurrency,
  CryptoOrTokenCurrency,
  TokenCurrency,
  Unit,
} from '#core/currencies/currency.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

export function hasTokenAccountType(account: AccountLike): account is TokenAccount {
  return account.type === 'TokenAccount'
}

/** The account itself, or the parent of a token account. */
export function getMainAccount(account: AccountLike, parentAccount?: Account | null): Account {
  if (!hasTokenAccountType(account)) return account
  if (!parentAccount) throw new Error('a token account is given without its parent account')
  return parentAccount
}

export function getParentAccount(
  account: AccountLike,
  accounts: readonly Account[],
): Account | undefined {
  return hasTokenAccountType(account)
    ? accounts.find(({ id }) => id === account.parentId)
    : undefined
}

export function getAccountCurrency(account: Account): CryptoCurrency
export function getAccountCurrency(account: TokenAccount): TokenCurrency
export function getAccountCurrency(account: AccountLike): CryptoOrTokenCurrency
export function getAccountCurrency(account: AccountLike): CryptoOrTokenCurrency {
  return hasTokenAccountType(account) ? account.token : account.currency
}

/** The unit in which the account's amounts are shown unless the user chose another. */
export function getAccountUnit(account: AccountLike): Unit {
  return getAccountCurrency(account).units[0]
}

/** A token's transfers are paid for in the coin of its chain. */
export function getFeesCurrency(account: AccountLike): CryptoOrTokenCurrency {
  return hasTokenAccountType(account)
    ? getCryptoCurrencyById(account.token.parentCurrencyId)
    : (account.feesCurrency ?? account.currency)
}

/** What pays for this transaction: on some chains it can be one of the account's tokens. */
export function getPayingCurrency(
  mainAccount: Account,
  { feeCurrencyAccountId = '' }: Pick<TransactionStatus, 'feeCurrencyAccountId'>,
): CryptoOrTokenCurrency {
  return subAccountById(mainAccount, feeCurrencyAccountId)?.token ?? getFeesCurrency(mainAccount)
}

export function getFeesUnit(account: AccountLike): Unit {
  return getFeesCurrency(account).units[0]
}

/** Each account followed by its token accounts. */
export function flattenAccounts(accounts: readonly AccountLike[]): AccountLike[] {
  return accounts.flatMap(account => [account, ...listTokenAccounts(account)])
}

export function listTokenAccounts(account: AccountLike): TokenAccount[] {
  return hasTokenAccountType(account) ? [] : (account.subAccounts ?? [])
}

/** On chains that ask each account which tokens it takes: those that it takes now. */
export function listAcceptedTokens(account: AccountLike): TokenCurrency[] {
  const accepted = listTokenAccounts(account).filter(({ isGivenUp }) => !isGivenUp)
  return accepted.map(({ token }) => token)
}

export function subAccountById(account: Account, id: string): TokenAccount | undefined {
  return listTokenAccounts(account).find(subAccount => subAccount.id === id)
}

/** In which unit to write the amount of a message that names its token by the contract. */
export function getAmountFieldTokenUnit(
  label: string,
  account: Account | undefined,
  contractAddress: string | readonly string[] | undefined,
): Unit | undefined {
  const [contract] = [contractAddress].flat()
  if (!account || !contract || !label.includes('Amount')) return undefined
  return listTokenAccounts(account).find(({ token }) => token.contractAddress === contract)?.token
    .units[0]
}

/** The account after a change of itself and of each of its token accounts. */
export function changeHolders(
  account: Account,
  change: <Holder extends AccountLike>(holder: Holder) => Holder,
): Account {
  const subAccounts = account.subAccounts?.map(change)
  return { ...change(account), ...(subAccounts && { subAccounts }) }
}
