import { lastValueFrom, scan } from 'rxjs'
import {
  getAccountUnit,
  getMainAccount,
  hasTokenAccountType,
} from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { type KnownAccount, resolveWalletApiAccountId } from '../known-accounts.ts'

/** What a payment from an account will about cost. Amounts are in the smallest unit. */
export type NetworkFeeContext = {
  maxFeePerGas?: BigNumber
  gasPrice?: BigNumber
  /** A decimal text. */
  defaultGasLimit?: string
  estimatedFeesAtomic: BigNumber
  balanceAtomic: BigNumber
  feeCurrencyId: string
  feeCurrencyMagnitude: number
  mainAccountCurrencyId: string
}

type FeeRequest = {
  /** The id that apps know. */
  fromAccountId: string
  accounts: readonly KnownAccount[]
  /** In whole units. */
  amountFrom?: BigNumber | string | number
}

/** Nothing when the fees cannot be told. */
export async function fetchNetworkFeeContext(
  request: FeeRequest,
): Promise<NetworkFeeContext | null> {
  const known = resolveWalletApiAccountId(request.accounts, request.fromAccountId)
  if (!known) return null
  try {
    const bridge = await getAccountBridge<GasTransaction>(known.account, known.parentAccount)
    return await estimate(bridge, known, request.amountFrom)
  } catch (error) {
    log('swap', 'fetchNetworkFeeContext: bridge failure', { error })
    return null
  }
}

type GasTransaction = TransactionCommon & {
  maxFeePerGas?: BigNumber
  gasPrice?: BigNumber
  gasLimit?: BigNumber
  userGasLimit?: BigNumber
  feesStrategy?: string | null
}

async function estimate(
  bridge: AccountBridge<GasTransaction>,
  { account, parentAccount }: KnownAccount,
  amountFrom: FeeRequest['amountFrom'],
): Promise<NetworkFeeContext> {
  const mainAccount = await refreshForFees(bridge, getMainAccount(account, parentAccount))
  const isToken = hasTokenAccountType(account)
  const payer = isToken ? account : mainAccount
  const transaction = await bridge.prepareTransaction(
    mainAccount,
    bridge.updateTransaction(bridge.createTransaction(mainAccount), {
      ...(isToken && { subAccountId: account.id }),
      recipient: bridge.getEstimationRecipient(mainAccount),
      amount: chooseAmount(payer.spendableBalance, getAccountUnit(payer).magnitude, amountFrom),
      feesStrategy: 'medium',
    }),
  )
  const { estimatedFees } = await bridge.getTransactionStatus(mainAccount, transaction)
  const { maxFeePerGas, gasPrice, gasLimit, userGasLimit } = transaction
  const { id } = mainAccount.currency
  return {
    maxFeePerGas,
    gasPrice,
    defaultGasLimit: (gasLimit ?? userGasLimit)?.toFixed(0),
    estimatedFeesAtomic: estimatedFees,
    balanceAtomic: mainAccount.spendableBalance,
    feeCurrencyId: id,
    feeCurrencyMagnitude: getAccountUnit(mainAccount).magnitude,
    mainAccountCurrencyId: id,
  }
}

/** Less than all, so that fees can be paid. */
function chooseAmount(
  spendable: BigNumber,
  magnitude: number,
  amountFrom: FeeRequest['amountFrom'],
): BigNumber {
  const asked = new BigNumber(amountFrom ?? 0).shiftedBy(magnitude)
  const amount =
    asked.isFinite() && !asked.isZero()
      ? BigNumber.min(asked, spendable).times(0.9)
      : spendable.times(0.1)
  return amount.integerValue(BigNumber.ROUND_DOWN)
}

/** The fees of Bitcoin depend on the coins that the account holds, which may have changed. */
export async function refreshForFees(
  bridge: Pick<AccountBridge, 'sync'>,
  account: Account,
): Promise<Account> {
  if (account.currency.id !== 'bitcoin') return account
  try {
    const updates = bridge.sync(account, { paginationConfig: {} })
    return await lastValueFrom(updates.pipe(scan((current, update) => update(current), account)))
  } catch (error) {
    log('swap', 'fetchNetworkFeeContext: btc sync failed', { error })
    return account
  }
}
