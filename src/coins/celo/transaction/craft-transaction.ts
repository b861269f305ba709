import { bytesToHex, type Hex } from 'viem'
import { serializeTransaction } from 'viem/celo'
import { isAddress, toPlainAddress } from '#coins/evm/address.ts'
import { GasEstimateUnavailableError } from '#coins/evm/errors.ts'
import type { EvmIntent } from '#coins/evm/intent.ts'
import {
  estimateGasLimit,
  type FeeTools,
  openFeeTools,
  type PreparedCall,
  prepareCall,
} from '#coins/evm/transaction/prepare-call.ts'
import { ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, FeeEstimateOptions, Fees } from '#core/model/coin-api.ts'
import { CeloVotingBlocked } from '../errors.ts'
import { type CeloGasPrice, estimateCeloGas, getCeloFeeParams } from '../node/celo-gas.ts'
import { isContractBlocked, isContractRevert } from '../node/contract-errors.ts'
import { toTokenUnits } from '../node/fee-currencies.ts'
import { buildCeloStakingCall, findStakingType, getGroup } from '../staking/staking-call.ts'

/** The price is the chain's: of a token with few decimals, it counts in smaller units than the token. */
export type CeloFeeParameters = Partial<CeloGasPrice> & {
  gasLimit?: bigint
  /** As the transaction names it; without it, the fees are paid in CELO. */
  feeCurrency?: string
}

const GAS_MARGIN = 4n
/** For the fee that is shown while the contract would refuse. */
const STAKING_GAS_LIMIT = 1_000_000n

export async function estimateCeloIntentFees(
  context: CoinApiContext,
  intent: EvmIntent,
  { customFeesParameters }: FeeEstimateOptions = {},
): Promise<Fees & { parameters?: CeloFeeParameters }> {
  if (!isReadyToEstimate(intent)) return { value: 0n }
  const { feeCurrency }: CeloFeeParameters = customFeesParameters ?? {}
  const tools = await openFeeTools(context)
  const [gasLimit, price] = await Promise.all([
    estimateGas(tools, intent, feeCurrency).catch(error => {
      if (findStakingType(intent) && isContractRevert(error)) return STAKING_GAS_LIMIT
      throw explainRefusal(error)
    }),
    getCeloFeeParams(tools.config, feeCurrency),
  ])
  return {
    value: computeFee({ ...price, gasLimit, feeCurrency }),
    parameters: { ...price, gasLimit, ...(feeCurrency && { feeCurrency }) },
  }
}

function isReadyToEstimate(intent: EvmIntent): boolean {
  const { needsGroup = false } = findStakingType(intent) ?? { needsGroup: true }
  return !needsGroup || isAddress(getGroup(intent))
}

/** The most that it can cost, in units of what pays. */
export function computeFee({
  maxFeePerGas = 0n,
  gasLimit = 0n,
  feeCurrency,
}: CeloFeeParameters): bigint {
  const fee = maxFeePerGas * gasLimit
  return feeCurrency ? toTokenUnits(fee, feeCurrency) : fee
}

function prepareCeloCall(tools: FeeTools, intent: EvmIntent): Promise<PreparedCall> {
  return findStakingType(intent)
    ? buildCeloStakingCall(tools.node, intent)
    : prepareCall(tools, { ...intent, intentType: 'transaction' })
}

async function estimateGas(
  tools: FeeTools,
  intent: EvmIntent,
  feeCurrency?: string,
): Promise<bigint> {
  const { config, node } = tools
  const call = await prepareCeloCall(tools, intent)
  const getGasEstimation: typeof node.getGasEstimation = (sender, request) =>
    estimateCeloGas(config, sender, request, feeCurrency)
  const ownTools = { ...tools, node: { ...node, getGasEstimation } }
  return (await estimateGasLimit(ownTools, intent, call)) * GAS_MARGIN
}

function explainRefusal(cause: unknown): unknown {
  if (isContractBlocked(cause)) return new CeloVotingBlocked(undefined, {}, { cause })
  return isContractRevert(cause) ? new GasEstimateUnavailableError(undefined, {}, { cause }) : cause
}

export async function craftCeloTransaction(
  context: CoinApiContext,
  intent: EvmIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const chosen: CeloFeeParameters = customFees?.parameters ?? {}
  const { feeCurrency } = chosen
  const tools = await openFeeTools(context)
  const { config, node } = tools
  const isStaking = !!findStakingType(intent)
  const [{ to, value, data }, nonce, price, gas] = await Promise.all([
    prepareCeloCall(tools, intent),
    intent.sequence ?? node.getTransactionCount(intent.sender),
    readPrice(chosen) ?? getCeloFeeParams(config, feeCurrency),
    (!isStaking && chosen.gasLimit) ||
      estimateGas(tools, intent, feeCurrency).then(
        needed => keepShownGas(needed, chosen.gasLimit),
        error => {
          throw explainRefusal(error)
        },
      ),
  ])
  const transaction = serializeTransaction({
    chainId: config.chainId,
    nonce: Number(nonce),
    to: toPlainAddress(to),
    value,
    gas,
    maxFeePerGas: price.maxFeePerGas,
    maxPriorityFeePerGas: price.maxPriorityFeePerGas,
    ...(data?.length && { data: bytesToHex(data) }),
    ...(feeCurrency
      ? { type: 'cip64', feeCurrency: feeCurrency.toLowerCase() as Hex }
      : { type: 'eip1559' }),
  } as Parameters<typeof serializeTransaction>[0])
  const type = feeCurrency ? 'cip64' : 'eip1559'
  return { transaction, details: { type, ...(feeCurrency && { feeCurrency }) } }
}

/** What a contract has to do changes with each block: that eats into the margin, not into the account. */
function keepShownGas(withMargin: bigint, shown?: bigint): bigint {
  if (!shown) return withMargin
  if (withMargin / GAS_MARGIN > shown) throw new ReviewedPaymentChanged()
  return shown
}

function readPrice({
  maxFeePerGas,
  maxPriorityFeePerGas,
}: CeloFeeParameters): CeloGasPrice | undefined {
  const isWhole = maxFeePerGas !== undefined && maxPriorityFeePerGas !== undefined
  return isWhole ? { maxFeePerGas, maxPriorityFeePerGas } : undefined
}
