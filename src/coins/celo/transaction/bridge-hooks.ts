import { createEvmBridgeHooks } from '#coins/evm/transaction/bridge-hooks.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toBigInt, toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import type {
  AccountInfo,
  Fees,
  GenericBridgeHooks,
  GenericTransaction,
  OptimisticChanges,
} from '#core/model/coin-api.ts'
import { type CeloAccount, operationTypesByMode } from '../account.ts'
import type { LockedCelo } from '../staking/locked-celo.ts'
import type { CeloTransaction } from '../transaction.ts'
import type { CeloFeeParameters } from './craft-transaction.ts'

/** Tokens are those of any EVM chain. */
export function createCeloBridgeHooks(currency: CryptoCurrency): GenericBridgeHooks {
  const { balanceOptions, getTokenFromAsset, getAssetFromToken } = createEvmBridgeHooks(currency)
  return {
    balanceOptions,
    getTokenFromAsset,
    getAssetFromToken,
    recordSource: 'evm',
    newTransaction: () => ({
      mode: 'send',
      feeCurrency: null,
      feeCurrencyUnwrapped: null,
      feeCurrencyAccountId: null,
    }),
    computeIntentType,
    feesOf: transaction => readFees(transaction as CeloTransaction),
    applyFees: (_transaction, { parameters }) => writeFees(parameters),
    describeOptimisticOperation: (_mode, _account, transaction) =>
      describePending(transaction as CeloTransaction),
    buildAccountShape,
    stakingSupported: true,
    usesStakingPositions: true,
  }
}

const intentTypes: Record<string, string> = {
  send: 'send',
  register: 'celo.register',
  lock: 'celo.lock',
  unlock: 'celo.unlock',
  withdraw: 'celo.withdraw',
  vote: 'celo.vote',
  activate: 'celo.activate',
}

function computeIntentType(transaction: GenericTransaction): string {
  const { mode = 'send', index } = transaction as CeloTransaction
  if (mode === 'revoke') return index === 0 ? 'celo.revokePending' : 'celo.revokeActive'
  const type = intentTypes[mode]
  if (!type) throw new Error(`Unsupported Celo transaction mode: ${mode}`)
  return type
}

function readFees(transaction: CeloTransaction): Fees {
  const { fees, feeCurrency, gasLimit, maxFeePerGas, maxPriorityFeePerGas } = transaction
  const parameters: CeloFeeParameters = {
    ...(feeCurrency && { feeCurrency }),
    ...(gasLimit && { gasLimit: toBigInt(gasLimit) }),
    ...(maxFeePerGas && { maxFeePerGas: toBigInt(maxFeePerGas) }),
    ...(maxPriorityFeePerGas && { maxPriorityFeePerGas: toBigInt(maxPriorityFeePerGas) }),
  }
  return { value: fees ? toBigInt(fees) : 0n, parameters }
}

function writeFees(parameters: CeloFeeParameters | undefined): Partial<CeloTransaction> {
  const write = (amount?: bigint) => (amount === undefined ? undefined : toBigNumber(amount))
  const { gasLimit, maxFeePerGas, maxPriorityFeePerGas } = parameters ?? {}
  return {
    gasLimit: write(gasLimit),
    maxFeePerGas: write(maxFeePerGas),
    maxPriorityFeePerGas: write(maxPriorityFeePerGas),
  }
}

function describePending(transaction: CeloTransaction): OptimisticChanges {
  const { mode, amount, fees, recipient, subAccountId } = transaction
  const { feeCurrency, feeCurrencyAccountId } = transaction
  const type = subAccountId ? 'FEES' : operationTypesByMode[mode]
  const fee = fees ?? new BigNumber(0)
  const paid = subAccountId ? new BigNumber(0) : amount
  const isFeePaidInCoins = !feeCurrency && ['OUT', 'LOCK', 'FEES'].includes(type)
  const hasGroup = ['VOTE', 'ACTIVATE', 'REVOKE'].includes(type)
  const subOperations = [
    ...(subAccountId ? [{ accountId: subAccountId, type: 'OUT' as const, value: amount }] : []),
    ...(feeCurrencyAccountId
      ? [{ accountId: feeCurrencyAccountId, type: 'FEES' as const, value: fee }]
      : []),
  ]
  return {
    type,
    value: isFeePaidInCoins ? paid.plus(fee) : paid,
    extra: {
      ...(mode !== 'send' && { celoOperationValue: amount }),
      ...(hasGroup && { celoSourceValidator: recipient }),
      ...(feeCurrency && { feeCurrencyAddress: feeCurrency.toLowerCase() }),
    },
    ...(subOperations.length > 0 && { subOperations }),
  }
}

function buildAccountShape(_account: Account | undefined, info: AccountInfo): Partial<CeloAccount> {
  const celo = info as AccountInfo & LockedCelo
  return {
    celoResources: {
      registrationStatus: celo.isRegistered,
      lockedBalance: toBigNumber(celo.locked),
      nonvotingLockedBalance: toBigNumber(celo.nonvoting),
      pendingWithdrawals: celo.withdrawals.map(({ value, time, index }) => ({
        value: toBigNumber(value),
        time: toBigNumber(time),
        index,
      })),
      votes: celo.votes.map(vote => ({ ...vote, amount: toBigNumber(vote.amount) })),
      electionAddress: celo.election,
      lockedGoldAddress: celo.lockedGold,
      maxNumGroupsVotedFor: toBigNumber(celo.mostGroups),
    },
  }
}
