import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { PlatformAdapter, WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import {
  DEFAULT_GAS_LIMIT,
  DEFAULT_NONCE,
  type EvmTransaction,
  TransactionType,
} from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Partial<
  Pick<
    EvmTransaction,
    | 'amount'
    | 'recipient'
    | 'nonce'
    | 'data'
    | 'gasLimit'
    | 'gasPrice'
    | 'maxFeePerGas'
    | 'maxPriorityFeePerGas'
    | 'sponsored'
  >
>
type AppRequest = { walletApiTransaction: AppTransaction; account: AccountLike }

export const evmWalletApiAdapter: WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction: proposal, account }: AppRequest) {
    const { amount, recipient, data, gasLimit, nonce = DEFAULT_NONCE } = proposal
    const { gasPrice, maxFeePerGas, maxPriorityFeePerGas } = proposal
    const hasPrice = Boolean(gasPrice || (maxFeePerGas && maxPriorityFeePerGas))
    const hasFeesProvided = Boolean(gasLimit) && hasPrice
    const kovaTx: Partial<EvmTransaction> = {
      family: 'evm',
      mode: 'send',
      amount: amount ?? new BigNumber(0),
      recipient: recipient ?? '',
      useAllAmount: false,
      chainId: getChainId(account),
      nonce,
      gasLimit: gasLimit ?? new BigNumber(DEFAULT_GAS_LIMIT),
      feesStrategy: hasFeesProvided ? 'custom' : 'medium',
      ...(gasLimit && { customGasLimit: gasLimit }),
      ...(data && { data }),
      ...('sponsored' in proposal && { sponsored: proposal.sponsored }),
      ...describePrices(proposal),
    }
    return { canEditFees: true, hasFeesProvided, kovaTx }
  },
}

export const evmPlatformAdapter: PlatformAdapter = {
  getPlatformTransactionSignFlowInfos(proposal: AppTransaction) {
    const { amount, recipient, data, gasLimit, gasPrice, nonce = DEFAULT_NONCE } = proposal
    const hasFeesProvided = Boolean(gasLimit && gasPrice)
    const kovaTx: Partial<EvmTransaction> = {
      family: 'evm',
      nonce,
      amount,
      recipient,
      data,
      // Missing, the wallet estimates it.
      ...(gasLimit && { gasLimit, customGasLimit: gasLimit }),
      ...describePrices({ gasPrice }),
      ...(hasFeesProvided && { feesStrategy: 'custom' }),
    }
    return { canEditFees: true, hasFeesProvided, kovaTx }
  },
}

function describePrices({ gasPrice, maxFeePerGas, maxPriorityFeePerGas }: AppTransaction) {
  return gasPrice
    ? {
        type: TransactionType.legacy,
        gasPrice,
        maxFeePerGas: undefined,
        maxPriorityFeePerGas: undefined,
      }
    : { type: TransactionType.eip1559, gasPrice: undefined, maxFeePerGas, maxPriorityFeePerGas }
}

function getChainId(account: AccountLike): number {
  const currencyId = hasTokenAccountType(account)
    ? account.token.parentCurrencyId
    : account.currency.id
  return getCurrencyConfigForIdSafe<EvmCurrencyConfig>(currencyId)?.chainId ?? 0
}
