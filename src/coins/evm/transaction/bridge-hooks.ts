import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { toBigInt, toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { Fees, GenericBridgeHooks } from '#core/model/coin-api.ts'
import { SEI_EVM, STAKING_CHAINS } from '../chain-ids.ts'
import { readEvmConfig } from '../config.ts'
import { MODES_WITH_AMOUNT } from '../intent.ts'
import { mapGasOptions, toFeeData, toFeeFields } from '../node/fee-data.ts'
import { STAKING_CONFIG } from '../staking/contracts/staking-config.ts'
import { fetchSeiRedelegations } from '../staking/reads/sei-redelegations.ts'
import {
  DEFAULT_GAS_LIMIT,
  DEFAULT_NONCE,
  type EvmTransaction,
  TransactionType,
} from '../transaction.ts'
import type { FeeParameters } from './estimate-fees.ts'
import { getEstimatedFees } from './transaction-fees.ts'

/** In what the EVM chains differ from the others on the generic bridge. */
export function createEvmBridgeHooks(currency: CryptoCurrency): GenericBridgeHooks {
  const chainId = currency.ethereumLikeInfo?.chainId ?? 0
  return {
    newTransaction: () => ({
      mode: 'send',
      chainId,
      nonce: DEFAULT_NONCE,
      gasLimit: new BigNumber(DEFAULT_GAS_LIMIT),
      feesStrategy: 'medium',
      type: TransactionType.eip1559,
    }),
    // As the chain lists it later: a call that carries nothing is no payment.
    describeOptimisticOperation(mode, _account, { amount, ...transaction }) {
      if (mode === 'withdraw') return { type: 'WITHDRAW_UNBONDED' }
      if (MODES_WITH_AMOUNT.includes(mode)) return { extra: { stakedAmount: amount.toFixed() } }
      const isCall = mode === 'send' && !!(transaction as EvmTransaction).data?.length
      return isCall && amount.isZero() ? { type: 'FEES' } : undefined
    },
    computeIntentType: transaction =>
      (transaction as EvmTransaction).type === TransactionType.legacy
        ? 'send-legacy'
        : 'send-eip1559',
    buildIntentData(transaction) {
      const { data, subAccountId } = transaction as EvmTransaction
      // The data of a token's transfer is its recipient and amount.
      return data?.length && !subAccountId ? { type: 'buffer', value: data } : undefined
    },
    feesOf: transaction => readFees(transaction as EvmTransaction),
    applyFees: (_transaction, fees) => writeFees(fees),

    getDeviceSignOptions: transaction => ({
      domain: 'raw' in transaction ? undefined : transaction.recipientDomain?.domain,
    }),

    balanceOptions: {},
    ...tokensByAddress(currency.id),
    stakingSupported: STAKING_CHAINS.has(chainId),
    // What older versions stored counts stakes otherwise.
    ...(STAKING_CONFIG[chainId]?.listsAllStakes && { syncVersion: '1' }),
    ...(chainId === SEI_EVM && { enrichStakingResources: addSeiRedelegations }),
  }
}

const addSeiRedelegations: GenericBridgeHooks['enrichStakingResources'] = async (
  { id },
  address,
  _account,
  resources,
) => {
  const context = createCoinApiContext(id)
  const config = await readEvmConfig(context)
  return {
    ...resources,
    redelegations: await fetchSeiRedelegations(config, address, context.logger),
  }
}

function readFees(transaction: EvmTransaction): Fees {
  const { type, gasPrice, maxFeePerGas, maxPriorityFeePerGas, feesStrategy } = transaction
  const { gasLimit, customGasLimit, additionalFees, gasOptions } = transaction
  const read = (amount?: BigNumber) => (amount ? toBigInt(amount) : undefined)
  const parameters: FeeParameters = {
    type,
    feesStrategy,
    gasPrice: read(gasPrice),
    maxFeePerGas: read(maxFeePerGas),
    maxPriorityFeePerGas: read(maxPriorityFeePerGas),
    gasLimit: read(gasLimit),
    customGasLimit: read(customGasLimit),
    additionalFees: read(additionalFees),
    gasOptions: gasOptions && mapGasOptions(gasOptions, toFeeFields),
  }
  return {
    value: toBigInt(getEstimatedFees(transaction).plus(additionalFees ?? 0)),
    parameters,
  }
}

function writeFees({ value, parameters }: Fees): Partial<EvmTransaction> {
  // Without a recipient, nothing has been estimated yet.
  if (!parameters) return {}
  const { type, gasLimit, additionalFees, gasOptions, ...fields } = parameters as FeeParameters
  const { gasPrice, maxFeePerGas, maxPriorityFeePerGas } = toFeeData(fields)
  return {
    ...(type !== undefined && { type }),
    ...(gasLimit !== undefined && { gasLimit: toBigNumber(gasLimit) }),
    ...(gasOptions && { gasOptions: mapGasOptions(gasOptions, toFeeData) }),
    gasPrice: gasPrice ?? undefined,
    maxFeePerGas: maxFeePerGas ?? undefined,
    maxPriorityFeePerGas: maxPriorityFeePerGas ?? undefined,
    additionalFees: toBigNumber(additionalFees ?? 0n),
    fees: toBigNumber(value + (additionalFees ?? 0n)),
  }
}
