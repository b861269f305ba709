import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import { ZERO_GRAVITY } from '../../chain-ids.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import type { EvmIntent } from '../../intent.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { zeroGravityStaking as abi } from './contract-interfaces.ts'
import { readContract } from './read-contract.ts'
import { STAKING_CONFIG } from './staking-config.ts'

const GWEI = 10n ** 9n

/** 0G gives back shares of a validator, and charges for it. */
export async function prepareZeroGravityUndelegateIntent(
  config: EvmCurrencyConfig,
  intent: EvmIntent,
  logger: Logger,
): Promise<EvmIntent> {
  const { mode, valAddress, shares: chosen, useAllAmount, amount, sender } = intent
  const isTakenBack =
    config.chainId === ZERO_GRAVITY && isStakingIntent(intent) && mode === 'undelegate'
  if (!isTakenBack || chosen !== undefined || !valAddress) return intent
  if (!useAllAmount && amount <= 0n) return intent

  const node = getNodeApi(config, logger)
  const [[, delegated], asked, fee] = await Promise.all([
    readContract(node, valAddress, {
      abi,
      functionName: 'getDelegation',
      args: [sender as `0x${string}`],
    }),
    useAllAmount
      ? undefined
      : readContract(node, valAddress, { abi, functionName: 'convertToShares', args: [amount] }),
    readContract(node, valAddress, { abi, functionName: 'withdrawalFeeInGwei', args: [] }),
  ])
  const shares = chooseShares(delegated, asked)
  const txValue = fee * GWEI
  // The contract is whatever the explorer calls a validator, and would get all that it asks for.
  if (txValue > (STAKING_CONFIG[ZERO_GRAVITY]?.delegationMaxAmountReserve ?? 0n))
    throw new Error(`the validator asks too much for giving back: ${fee} gwei`)
  return { ...intent, shares, txValue }
}

/** All of them, unless an amount was converted into so many. */
function chooseShares(delegated: bigint, asked = delegated): bigint {
  if (delegated === 0n) throw new Error('no shares to undelegate from this validator')
  // The conversion rounds down: one share would stay behind for ever.
  const shares = asked === delegated - 1n ? delegated : asked
  if (shares > delegated) throw new Error('requested amount exceeds delegated shares')
  if (shares < (STAKING_CONFIG[ZERO_GRAVITY]?.leastShares ?? 0n))
    throw new Error('cannot undelegate: shares below 0G contract minimum')
  return shares
}
