import { decodeFunctionData, type Hex, toFunctionSelector } from 'viem'
import { toError } from '#core/errors/typed-error.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import type { Logger } from '../../config.ts'
import {
  STAKING_OPERATION_TYPES,
  STAKING_OPERATIONS,
  type StakingOperation,
  type StakingParams,
} from '../../intent.ts'
import { findStakingFunction } from './staking-call.ts'
import { STAKING_CONFIG } from './staking-config.ts'

// What calls of the past did with stakes.

type Selectors = Map<string, StakingOperation>
const selectorsByChain = new Map<number, Selectors>()

/** Nothing for a call that has nothing to do with stakes. */
export function detectStakingOperationType(
  chainId: number,
  recipient: string,
  selector: string,
): OperationType | undefined {
  const chain = STAKING_CONFIG[chainId]
  if (!chain || !recipient || !selector) return undefined
  const mode = getSelectors(chainId).get(selector.toLowerCase())
  if (!mode) return undefined
  const contract = chain.contractAddress({ mode, valAddress: recipient })
  const isStake = contract.toLowerCase() === recipient.toLowerCase()
  return isStake ? STAKING_OPERATION_TYPES[mode] : undefined
}

function getSelectors(chainId: number): Selectors {
  const known = selectorsByChain.get(chainId)
  if (known) return known
  const chain = STAKING_CONFIG[chainId]
  const selectors: Selectors = new Map()
  for (const mode of STAKING_OPERATIONS) {
    const abiFunction = chain && findStakingFunction(chain, mode)
    if (abiFunction && STAKING_OPERATION_TYPES[mode])
      selectors.set(toFunctionSelector(abiFunction), mode)
  }
  selectorsByChain.set(chainId, selectors)
  return selectors
}

/** What an old call was made with, in the coin's smallest unit. */
export function readStakingCall(
  chainId: number,
  operation: StakingOperation,
  payload: unknown,
): Partial<StakingParams> | undefined {
  const chain = STAKING_CONFIG[chainId]
  const abiFunction = chain && findStakingFunction(chain, operation)
  if (!abiFunction || typeof payload !== 'string') return undefined
  const { args = [] } = decodeFunctionData({ abi: [abiFunction], data: payload as Hex })
  const { calldataAmountScale = 1n } = chain
  return Object.fromEntries(
    abiFunction.inputs.map(({ name }, index) => {
      const value = args[index]
      if (name === 'amount') return [name, BigInt(value as bigint) * calldataAmountScale]
      return [name, name === 'valId' ? String(value) : value]
    }),
  )
}

const typesWithValidator: Partial<Record<string, StakingOperation>> = {
  DELEGATE: 'delegate',
  UNDELEGATE: 'undelegate',
  WITHDRAW_UNBONDED: 'withdraw',
}

/** Monad's list forgets a validator that owes only what was taken back. */
export function extractMonadKnownValIds(
  chainId: number,
  operations: ChainOperation[],
  logger: Logger,
): string[] {
  const ids = operations.flatMap(({ type, details }) => {
    const mode = typesWithValidator[type]
    try {
      return (mode && readStakingCall(chainId, mode, details?.contractPayload)?.valId) ?? []
    } catch (thrown) {
      const error = toError(thrown).message
      const message = 'extractMonadKnownValIds: failed to decode payload'
      logger('coin-evm/staking', message, { type, error })
      return []
    }
  })
  return [...new Set(ids)]
}

/** Where each validator is a contract: those that the address has paid. */
export function listPaidValidators(operations: ChainOperation[]): string[] {
  const paid = operations.filter(({ type }) => type === 'DELEGATE')
  return [...new Set(paid.flatMap(({ recipients }) => recipients))]
}
