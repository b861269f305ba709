import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { isValidAptosAddress } from '../address.ts'
import { DEFAULT_GAS_PRICE, DEFAULT_MAX_GAS, type Gas, toFees } from '../gas.ts'
import { postSigned } from '../node/ask-node.ts'
import { getStakedAmountForMode, isTakingMode, readPosition } from '../staking/positions.ts'
import { STAKING_RESERVE } from '../staking/staking-limits.ts'
import { buildRawTransaction, withoutSignature } from './craft-transaction.ts'

const defaultGas: Gas = { maxGas: DEFAULT_MAX_GAS, gasPrice: DEFAULT_GAS_PRICE }

/**
 * Lets a node try the transaction. Without its answer there are no fees: with a guess that is too low,
 * the chain would keep them and pay nobody.
 */
export async function estimateAptosFees(context: CoinApiContext, intent: Intent): Promise<Fees> {
  const { recipient, senderPublicKey, useAllAmount, amount } = intent
  if (!senderPublicKey || !isValidAptosAddress(recipient)) return toFees(defaultGas)
  if (!useAllAmount && amount <= 0n) return { value: 0n }
  const tried = { ...intent, amount: await getTriedAmount(context, intent) }
  const raw = await buildRawTransaction(context, tried, defaultGas)
  const signed = withoutSignature(raw, senderPublicKey)
  const path = '/transactions/simulate?estimate_gas_unit_price=true&estimate_max_gas_amount=true'
  const [result] = await postSigned<Simulation[]>(context, path, signed, { isQuestion: true })
  if (!result) throw new Error('The node did not try the transaction')
  return readSimulation(context, intent, result)
}

type Simulation = {
  success: boolean
  vm_status: string
  gas_used: string
  gas_unit_price: string
}

/** Where everything is to move. For an amount of 0 the chain does next to nothing, which costs less. */
async function getTriedAmount(context: CoinApiContext, intent: Intent): Promise<bigint> {
  const { type, asset, amount, recipient, sender, useAllAmount } = intent
  if (!useAllAmount) return amount
  if (isTakingMode(type)) {
    return getStakedAmountForMode(await readPosition(context, recipient, sender), type)
  }
  if (type === 'stake') return amount > STAKING_RESERVE ? amount - STAKING_RESERVE : amount
  return asset.type === 'native' ? 1n : amount
}

/** In percent. Pools have more to do when a new period has begun meanwhile. */
const margins = { send: 110n, staking: 300n }

/** The balance is too low, which the checks of the transaction say better. */
const balanceProblems = [
  'INSUFFICIENT_BALANCE',
  'EDELEGATOR_ACTIVE_BALANCE_TOO_LOW',
  'EDELEGATOR_PENDING_INACTIVE_BALANCE_TOO_LOW',
  '0x203ed',
]

function readSimulation(
  context: CoinApiContext,
  { type, asset, useAllAmount }: Intent,
  { success, vm_status: status, gas_used: used, gas_unit_price: price }: Simulation,
): Fees {
  const margin = type === 'send' ? margins.send : margins.staking
  const gas = { maxGas: (BigInt(used) * margin + 50n) / 100n, gasPrice: BigInt(price) }
  if (useAllAmount && type === 'send' && asset.type === 'native') {
    if (gas.maxGas < DEFAULT_MAX_GAS) gas.maxGas = DEFAULT_MAX_GAS
    if (gas.gasPrice < DEFAULT_GAS_PRICE) gas.gasPrice = DEFAULT_GAS_PRICE
  }
  if (success || balanceProblems.some(problem => status.includes(problem))) return toFees(gas)
  if (/MAX_GAS_UNITS_BELOW_MIN_TRANSACTION_GAS_UNITS|out of gas/i.test(status)) {
    return toFees(gas, { errors: { maxGasAmount: 'GasInsufficientBalance' } })
  }
  context.logger('coin-aptos', `Simulation failed with following error: ${status}`)
  return toFees(gas, { isUnknown: true })
}
