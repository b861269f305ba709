import { isAddress } from 'viem'
import { createAsyncCache } from '#core/async/async-cache.ts'
import {
  AmountRequired,
  FeeNotLoaded,
  FeeTooHigh,
  InvalidAddress,
  NotEnoughBalance,
  NotEnoughGas,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { findRecipientError, keepFound, type Problems } from '#core/generic-bridge/intent-status.ts'
import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import type { Balance, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { GasLimitTooLow, PriorityFeeTooHigh, RecipientNewAccountWarning } from '../errors.ts'
import { type EvmIntent, MODES_WITH_AMOUNT } from '../intent.ts'
import type { NodeApi } from '../node/node-api.ts'
import { STAKING_CONFIG } from '../staking/contracts/staking-config.ts'
import { DEFAULT_GAS_LIMIT, TransactionType } from '../transaction.ts'
import type { FeeParameters } from './estimate-fees.ts'

export async function validateEvmIntent(
  { config, node }: { config: EvmCurrencyConfig; node: NodeApi },
  intent: EvmIntent,
  balances: Balance[],
  customFees: Fees = { value: 0n },
): Promise<IntentStatus> {
  const { value: fees } = customFees
  const amount = settleAmount(config, intent)
  const coins = findBalance(balances, { type: 'native' })
  const isToken = intent.asset.type !== 'native'
  const held = isToken ? findBalance(balances, intent.asset) : coins
  const spent = isPaidOut(intent) ? amount : 0n
  const totalSpent = isToken ? spent : spent + fees

  const feeProblem = findFeeProblem(config, customFees, coins)
  const isLegacy = customFees.parameters?.type === TransactionType.legacy
  const errors: Problems = {
    recipient: isStakingIntent(intent)
      ? findValidatorProblem(intent)
      : findRecipientProblem(config, intent),
    amount:
      isPaidOut(intent) && totalSpent > held
        ? new NotEnoughBalance()
        : (findAmountProblem(intent, amount) ?? feeProblem),
    [isLegacy ? 'gasPrice' : 'maxFee']: feeProblem,
    ...findOwnFeeProblems(customFees.parameters),
  }
  const isFeeHigh = !isToken && spent > 0n && fees * 10n > spent
  const warnings: Problems = {
    feeTooHigh: isFeeHigh ? new FeeTooHigh() : undefined,
    amount: errors.recipient
      ? undefined
      : await getRecipientNewAccountWarning(config, node, intent, amount),
  }
  return {
    errors: keepFound(errors),
    warnings: keepFound(warnings),
    estimatedFees: fees,
    totalFees: fees,
    amount,
    totalSpent,
  }
}

/** Some contracts count in larger units. A whole balance leaves something to pay for taking it back. */
function settleAmount({ chainId }: EvmCurrencyConfig, intent: EvmIntent): bigint {
  const { amount, useAllAmount, mode } = intent
  if (!isStakingIntent(intent)) return amount
  const { delegationMaxAmountReserve = 0n, calldataAmountScale = 1n } =
    STAKING_CONFIG[chainId] ?? {}
  const rest = useAllAmount && mode === 'delegate' ? amount - delegationMaxAmountReserve : amount
  return rest > 0n ? rest - (rest % calldataAmountScale) : 0n
}

/** What is done with a stake that exists already costs only its fee. */
function isPaidOut(intent: EvmIntent): boolean {
  return !isStakingIntent(intent) || intent.mode === 'delegate'
}

function findBalance(balances: Balance[], { type, assetReference }: EvmIntent['asset']): bigint {
  const contract = assetReference?.toLowerCase()
  const found = balances.find(
    ({ asset, stake }) =>
      !stake &&
      (type === 'native'
        ? asset.type === 'native'
        : asset.assetReference?.toLowerCase() === contract),
  )
  return found ? found.value - (found.locked ?? 0n) : 0n
}

function findRecipientProblem({ name }: EvmCurrencyConfig, intent: EvmIntent): Error | undefined {
  const { sender, recipient } = intent
  // Letters of an address may come in either case, and contracts can be called at one's own.
  const isSelf = recipient.toLowerCase() === sender.toLowerCase()
  if (isSelf && hasData(intent)) return undefined
  const known = findRecipientError({ ...intent, recipient: isSelf ? sender : recipient }, true)
  return known ?? (isAddress(recipient) || isSelf ? undefined : invalid(name))
}

/** What is done with a stake that exists already begins with its validator. */
function findValidatorProblem({ mode, valAddress, valId }: EvmIntent): Error | undefined {
  return mode === 'delegate' && !valAddress && !valId ? new RecipientRequired() : undefined
}

function invalid(currencyName = ''): Error {
  return new InvalidAddress(undefined, { currencyName })
}

function findAmountProblem(intent: EvmIntent, amount: bigint): Error | undefined {
  const { sender, recipient, sequence, mode = '' } = intent
  if (amount > 0n || hasData(intent)) return undefined
  if (isStakingIntent(intent))
    return MODES_WITH_AMOUNT.includes(mode) ? new AmountRequired() : undefined
  const isCancellation = sequence !== undefined && recipient.toLowerCase() === sender.toLowerCase()
  return isCancellation ? undefined : new AmountRequired()
}

/** Data of the caller's own: that of a token's transfer says nothing new. */
function hasData({ asset, data }: EvmIntent): boolean {
  return asset.type === 'native' && data?.type === 'buffer' && data.value.length > 0
}

function findFeeProblem(
  { name = '' }: EvmCurrencyConfig,
  { value, parameters = {} }: Fees,
  coins: bigint,
): Error | undefined {
  if (value === 0n) return new FeeNotLoaded()
  if (value <= coins) return undefined
  const { gasLimit, customGasLimit, ...prices } = parameters as FeeParameters
  const { gasPrice, maxFeePerGas, maxPriorityFeePerGas } = prices
  return new NotEnoughGas(undefined, {
    nativeBalance: String(coins),
    nativeCurrency: name,
    totalFees: String(value),
    gasLimit: String(customGasLimit ?? gasLimit ?? ''),
    gasPrice: String(gasPrice ?? ''),
    maxFeePerGas: String(maxFeePerGas ?? ''),
    maxPriorityFeePerGas: String(maxPriorityFeePerGas ?? ''),
  })
}

/** In what the user has entered. The device would be asked for nothing. */
function findOwnFeeProblems(parameters: FeeParameters = {}): Problems {
  const { type, maxFeePerGas, maxPriorityFeePerGas, customGasLimit } = parameters
  const isTipTooHigh =
    type === TransactionType.eip1559 && (maxPriorityFeePerGas ?? 0n) > (maxFeePerGas ?? 0n)
  const isGasTooLow = customGasLimit !== undefined && customGasLimit < DEFAULT_GAS_LIMIT
  return {
    maxPriorityFee: isTipTooHigh ? new PriorityFeeTooHigh() : undefined,
    gasLimit: isGasTooLow ? new GasLimitTooLow('', { least: DEFAULT_GAS_LIMIT }) : undefined,
  }
}

async function getRecipientNewAccountWarning(
  config: EvmCurrencyConfig,
  node: NodeApi,
  intent: EvmIntent,
  amount: bigint,
): Promise<Error | undefined> {
  const { asset, recipient } = intent
  const isPayment = asset.type === 'native' && !isStakingIntent(intent) && !hasData(intent)
  if (!isPayment || amount === 0n || !isAddress(recipient)) return undefined
  // Only a warning: without an answer there is none.
  const isNew = await ifTold(isUnusedAddress(config, node, recipient))
  return isNew ? new RecipientNewAccountWarning() : undefined
}

/** Kept for a while: screens check at every key. */
const isUnusedAddress = createAsyncCache(
  async (_config: EvmCurrencyConfig, node: NodeApi, address: string) => {
    const reads = [node.getCoinBalance(address), node.getTransactionCount(address)]
    const [coins, count] = await Promise.all(reads)
    return Number(coins) === 0 && Number(count) === 0
  },
  ({ chainId }, _node, address) => `${chainId} ${address.toLowerCase()}`,
  { ttl: 2 * 60 * 1000 },
)
