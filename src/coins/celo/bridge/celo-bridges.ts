import { defer } from 'rxjs'
import { getEvmEstimationRecipient } from '#coins/evm/transaction/estimation-recipient.ts'
import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { listUncounted } from '#core/accounts/pending-operations.ts'
import { keepReviewedAmount } from '#core/bridge-builders/reviewed-amounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { AlreadyDone, FeeNotLoaded, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { type GenericBridges, genericCoinBridge } from '#core/generic-bridge/generic-bridge.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { refuseRepetition } from '#core/generic-bridge/under-way.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import { type CeloAccount, operationTypesByMode } from '../account.ts'
import { CeloFeePayableInToken } from '../errors.ts'
import { getMovableAmount } from '../staking/movable-amount.ts'
import { getVote } from '../staking/staking.ts'
import { chooseFeeAccount, listFeeAccounts } from '../transaction/fee-assets.ts'
import type { CeloTransaction } from '../transaction.ts'
import { celoPreload } from './celo-preload.ts'

type CeloBridge = FamilyBridge<CeloTransaction, CeloAccount>

/** The generic bridge, which knows neither locked coins nor fees in tokens. */
export async function createCeloBridges(): Promise<GenericBridges> {
  const { accountBridge, currencyBridge } = await genericCoinBridge('celo')
  const generic = accountBridge as unknown as CeloBridge

  async function estimate(account: CeloAccount, transaction: CeloTransaction) {
    const prepared = await generic.prepareTransaction(account, settle(account, transaction))
    const { fees, gasLimit, maxFeePerGas, maxPriorityFeePerGas } = prepared
    const changes = { fees, gasLimit, maxFeePerGas, maxPriorityFeePerGas }
    return updateTransactionIfChanged(transaction, changes)
  }

  const prepareTransaction: CeloBridge['prepareTransaction'] = async (account, transaction) => {
    if (isRepeated(account, transaction)) return transaction
    const estimated = await estimate(account, transaction)
    const isCovered = ({ fees }: CeloTransaction, holder: AccountLike) =>
      getSendableBalance(holder).gte(fees ?? 0)
    // Payments let the user choose what pays, and coins that are locked have to be there.
    const isBound = transaction.feeCurrency || ['send', 'lock'].includes(transaction.mode)
    if (isBound || isCovered(estimated, account)) return estimated
    for (const payer of listFeeAccounts(account)) {
      const paid = await estimate(account, { ...transaction, ...chooseFeeAccount(payer) })
      if (isCovered(paid, payer)) return paid
    }
    return estimated
  }

  const bridge: CeloBridge = {
    ...generic,
    // Nobody chooses a fee here.
    updateTransaction: updateTransactionIfChanged,
    prepareTransaction,

    async getTransactionStatus(account, transaction) {
      if (isRepeated(account, transaction)) return refuseRepetition()
      const status = await generic.getTransactionStatus(account, settle(account, transaction))
      const { feeCurrencyAccountId, mode } = transaction
      const isOwnLimit = ['unlock', 'vote', 'revoke'].includes(mode)
      const isTooMuch = isOwnLimit && status.amount.gt(getMovableAmount(account, transaction))
      const feeAccounts = listFeeAccounts(account)
      // Only payments let the user choose what pays.
      const payers = mode === 'send' && !transaction.feeCurrency ? feeAccounts : []
      const payer = payers.find(({ id }) => id === transaction.subAccountId) ?? payers[0]
      const errors = Object.entries(status.errors).map(([name, error]) =>
        payer && isErrorNamed(error, 'NotEnoughGas')
          ? [name, new CeloFeePayableInToken(undefined, { ticker: payer.token.ticker })]
          : [name, error],
      )
      const { amount: warning, ...warnings } = status.warnings
      const canTokenPay = feeAccounts.length > 0 && isErrorNamed(warning, 'CoinsNeededForFees')
      return {
        ...status,
        warnings: canTokenPay ? warnings : status.warnings,
        ...(feeCurrencyAccountId && { feeCurrencyAccountId }),
        errors: {
          ...(isTooMuch && { amount: new NotEnoughBalance() }),
          ...Object.fromEntries(errors),
          ...(isDone(account, transaction) && { amount: new AlreadyDone() }),
        },
      }
    },

    async estimateMaxSpendable({ account, parentAccount, transaction }) {
      const mainAccount = getMainAccount(account, parentAccount) as CeloAccount
      const whole: CeloTransaction = {
        ...generic.createTransaction(mainAccount),
        ...transaction,
        recipient: transaction?.recipient || getEvmEstimationRecipient(mainAccount.currency.id),
        subAccountId: hasTokenAccountType(account) ? account.id : null,
        useAllAmount: true,
      }
      const isFeeNeeded = whole.mode === 'send' || whole.mode === 'lock'
      const prepared = isFeeNeeded ? await prepareTransaction(mainAccount, whole) : whole
      return getMovableAmount(mainAccount, prepared)
    },

    signOperation: ({ account, transaction, ...request }) =>
      defer(() => {
        if (!transaction.fees?.gt(0)) throw new FeeNotLoaded()
        const settled = settle(account, transaction)
        const amount = transaction.useAllAmount
          ? keepReviewedAmount(settled.amount, request.reviewed)
          : settled.amount
        return generic.signOperation({
          ...request,
          account,
          transaction: { ...settled, amount },
        })
      }),
    signRawOperation() {
      throw new Error('signRawOperation is not supported')
    },
  }
  return {
    accountBridge: bridge as unknown as GenericBridges['accountBridge'],
    currencyBridge: { ...currencyBridge, ...celoPreload },
  }
}

const doneOnce = ['register', 'unlock', 'withdraw', 'activate', 'revoke']

/** Whether the same is on its way already, and the chain would keep the fee for nothing. */
const isRepeated = (account: Account, { mode, recipient }: CeloTransaction): boolean =>
  doneOnce.includes(mode) &&
  listUncounted(account).some(
    ({ type, transactionRaw }) =>
      type === operationTypesByMode[mode] && transactionRaw?.recipient === recipient,
  )

/** The contract would refuse it, and only once it is signed. */
function isDone(account: CeloAccount, { mode, recipient }: CeloTransaction): boolean {
  const { celoResources } = account
  if (mode === 'register') return !!celoResources?.registrationStatus
  return mode === 'activate' && !!celoResources && !!recipient && !getVote(account, recipient, 0)
}

/** What only this family can tell: how much "everything" is, and which withdrawal is meant. */
function settle(account: Account, transaction: CeloTransaction): CeloTransaction {
  const { mode, index, useAllAmount } = transaction
  return {
    ...transaction,
    ...(useAllAmount && {
      useAllAmount: false,
      amount: getMovableAmount(account, transaction),
    }),
    ...(mode === 'withdraw' && typeof index === 'number' && { withdrawId: String(index) }),
  }
}
