import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import type { Fees } from '#core/model/coin-api.ts'
import { isAddress } from '../address.ts'
import type { EvmContext } from '../config.ts'
import { type EvmIntent, MODES_WITH_AMOUNT } from '../intent.ts'
import { type FeeFields, mapGasOptions, toFeeData, toFeeFields } from '../node/fee-data.ts'
import { getGasTracker } from '../node/gas-tracker.ts'
import { STAKING_CONFIG } from '../staking/contracts/staking-config.ts'
import {
  type FeeData,
  type FeesStrategy,
  GAS_SPEEDS,
  type GasOptions,
  isFeesStrategy,
  TransactionType,
} from '../transaction.ts'
import { estimateL1DataFee } from './data-fee.ts'
import {
  chooseGasLimit,
  type FeeTools,
  getRequestedType,
  openFeeTools,
  prepareCall,
} from './prepare-call.ts'

/** Amounts are big integers. All of it comes back as `customFeesParameters`. */
export type FeeParameters = Partial<FeeFields> & {
  type?: TransactionType
  gasLimit?: bigint
  /** The user's own, which holds over any estimate. */
  customGasLimit?: bigint
  feesStrategy?: FeesStrategy | null
  gasOptions?: Record<keyof GasOptions, FeeFields>
  /** What a rollup charges for the data. */
  additionalFees?: bigint
  /** When everything is delegated: what to keep back, and the contract's unit. */
  reserve?: bigint
  amountScale?: bigint
}

export async function estimateEvmFees(
  context: EvmContext,
  intent: EvmIntent,
  { customFeesParameters: parameters = {} }: { customFeesParameters?: FeeParameters } = {},
): Promise<Fees & { parameters?: FeeParameters }> {
  if (!isReadyToEstimate(intent)) return { value: 0n }
  const tools = await openFeeTools(context)
  const { config, node } = tools
  const [{ call, gasLimit }, { feeData, gasOptions }] = await Promise.all([
    prepareCall(tools, intent).then(async call => ({
      call,
      gasLimit: parameters.customGasLimit ?? (await chooseGasLimit(tools, intent, call)),
    })),
    chooseFeeData(tools, getRequestedType(intent, config), parameters),
  ])
  const isEip1559 = !!feeData.maxFeePerGas?.gt(0) && !!feeData.maxPriorityFeePerGas
  const type = isEip1559 ? TransactionType.eip1559 : TransactionType.legacy
  const fees = keepFieldsOf(isEip1559, toFeeFields(feeData))
  const additionalFees = await estimateL1DataFee(config, node, {
    ...call,
    ...fees,
    type,
    gasLimit,
    chainId: config.chainId,
    // Only its length counts here.
    nonce: Number(intent.sequence ?? 0n),
  })
  const isWholeStake = intent.useAllAmount && isStakingIntent(intent) && intent.mode === 'delegate'
  return {
    value: ((isEip1559 ? fees.maxFeePerGas : fees.gasPrice) ?? 0n) * gasLimit,
    parameters: {
      ...fees,
      type,
      gasLimit,
      additionalFees: intent.useAllAmount ? withMargin(additionalFees) : additionalFees,
      ...(gasOptions && { gasOptions: mapGasOptions(gasOptions, toFeeFields) }),
      ...(isWholeStake && {
        reserve: STAKING_CONFIG[config.chainId]?.delegationMaxAmountReserve,
        amountScale: STAKING_CONFIG[config.chainId]?.calldataAmountScale,
      }),
    },
  }
}

function isReadyToEstimate(intent: EvmIntent): boolean {
  if (!isStakingIntent(intent)) return isAddress(intent.recipient)
  const { mode = '', valAddress, valId, dstValAddress, amount, useAllAmount } = intent
  // Contracts refuse to stake nothing, which is no mistake before an amount was entered.
  const hasAmount = !MODES_WITH_AMOUNT.includes(mode) || amount > 0n || !!useAllAmount
  const hasTarget = mode !== 'redelegate' || Boolean(dstValAddress)
  return Boolean(valAddress || valId) && hasAmount && hasTarget
}

function keepFieldsOf(isEip1559: boolean, fields: FeeFields): FeeFields {
  return isEip1559
    ? { ...fields, gasPrice: null }
    : { ...fields, maxFeePerGas: null, maxPriorityFeePerGas: null, nextBaseFee: null }
}

/** The price of data can rise until the transaction is in a block, and nothing would be left to pay it. */
function withMargin(fee: bigint): bigint {
  return (fee * 3n + 1n) / 2n
}

type Chosen = { feeData: FeeData; gasOptions?: GasOptions }

/** What the caller has chosen, else the gas tracker's prices, else the node's. */
async function chooseFeeData(
  { config, node, logger }: FeeTools,
  type: TransactionType,
  parameters: FeeParameters,
): Promise<Chosen> {
  const feesStrategy = isFeesStrategy(parameters.feesStrategy) ? parameters.feesStrategy : undefined
  const askTracker = async () => {
    const options = { useEIP1559: type === TransactionType.eip1559 }
    try {
      return await getGasTracker(config)?.getGasOptions({ config, options })
    } catch (error) {
      // The node knows one price, too.
      logger('coin-evm', 'the gas tracker gives no answer', { error })
      return undefined
    }
  }
  const findGasOptions = async () => readGasOptions(parameters) ?? (await askTracker())
  if (feesStrategy === 'custom') {
    // Only to compare with.
    const gasOptions = await findGasOptions()
    return { feeData: toFeeData(parameters), ...(gasOptions && { gasOptions }) }
  }
  if (feesStrategy) {
    const gasOptions = await findGasOptions()
    if (gasOptions) return { feeData: gasOptions[feesStrategy], gasOptions }
  }
  return { feeData: await node.getFeeData({ type, feesStrategy }) }
}

function readGasOptions({ gasOptions }: FeeParameters): GasOptions | undefined {
  const isWhole = gasOptions && GAS_SPEEDS.every(speed => gasOptions[speed])
  return isWhole ? mapGasOptions(gasOptions, toFeeData) : undefined
}
