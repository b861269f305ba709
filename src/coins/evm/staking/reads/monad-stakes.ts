import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Stake } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { monadStaking as abi } from '../contracts/contract-interfaces.ts'
import { type Caller, readContract, skipRefusal } from '../contracts/read-contract.ts'
import { MONAD_STAKING_CONTRACT } from '../contracts/staking-config.ts'
import { fetchWithdrawalRequests } from '../contracts/withdraw-slots.ts'
import { fetchMonadValidator } from './monad-validators.ts'
import { getCoinAsset } from './stake-asset.ts'

const EPOCH_MS = 5.5 * 3_600_000
const MOST_PAGES = 100

type Reader = {
  config: EvmCurrencyConfig
  node: Caller
  delegator: string
  epoch: bigint | undefined
  logger: Logger
}

/** `knownValIds`: validators that may owe something, though the chain lists them no more. */
export async function fetchMonadStakes(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
  knownValIds: string[] = [],
): Promise<Stake[]> {
  const node = getNodeApi(config, logger)
  const [delegated, epoch] = await Promise.all([
    fetchDelegatedValidatorIds(node, delegator),
    fetchEpoch(node, logger),
  ])
  const known = knownValIds.filter(id => /^\d+$/.test(id)).map(BigInt)
  const ids = [...new Set([...delegated, ...known])]
  const reader = { config, node, delegator, epoch, logger }
  const stakes = await mapWithConcurrencyLimit(10, ids, valId => {
    const reading = fetchDelegatorPositions(reader, valId)
    // The balance counts them: without one that the chain lists, the coins would seem to be gone.
    if (delegated.includes(valId)) return reading
    const message = 'fetchMonadStakes: getDelegator call failed'
    return skipRefusal(reading, logger, message, { valId: String(valId) })
  })
  return stakes.flatMap(positions => positions ?? [])
}

/** Without it, nobody knows when what was taken back is paid. */
async function fetchEpoch(node: Caller, logger: Logger): Promise<bigint | undefined> {
  const call = { abi, functionName: 'getEpoch', args: [] } as const
  const reading = readContract(node, MONAD_STAKING_CONTRACT, call)
  const found = await skipRefusal(reading, logger, 'callGetEpoch: getEpoch call failed', {})
  return found?.[0]
}

async function fetchDelegatedValidatorIds(node: Caller, delegator: string): Promise<bigint[]> {
  const all: bigint[] = []
  let start = 0n
  for (let page = 0; page < MOST_PAGES; page++) {
    const [isDone, next, ids] = await readContract(node, MONAD_STAKING_CONTRACT, {
      abi,
      functionName: 'getDelegations',
      args: [delegator as `0x${string}`, start],
    })
    all.push(...ids)
    if (isDone || ids.length === 0 || next <= start) break
    start = next
  }
  return all
}

async function fetchDelegatorPositions(reader: Reader, valId: bigint): Promise<Stake[]> {
  const { config, node, delegator, epoch, logger } = reader
  const [stake, , rewards, delta, nextDelta] = await readContract(node, MONAD_STAKING_CONTRACT, {
    abi,
    functionName: 'getDelegator',
    args: [valId, delegator as `0x${string}`],
  })
  // Not beside it: what is taken back between the two questions would stand in neither answer.
  const requests = await fetchWithdrawalRequests(node, { valId, delegator }, logger)
  const activating = delta + nextDelta
  if (stake + activating + rewards === 0n && requests.length === 0) return []

  const validator = await skipRefusal(
    fetchMonadValidator(config, node, valId, logger),
    logger,
    'getValidator call failed',
    { valId: String(valId) },
  )
  const prefix = `${MONAD_STAKING_CONTRACT}-${valId}-${delegator}`
  const details = {
    contractAddress: MONAD_STAKING_CONTRACT,
    validatorId: String(valId),
    ...(validator && { validator: validator.address }),
    ...(validator?.hasName && { validatorName: validator.name }),
  }
  const common = {
    address: delegator,
    delegate: validator?.address,
    asset: getCoinAsset(config),
    actions: [],
    details,
  }
  return [
    ...(stake + rewards > 0n
      ? [
          {
            uid: `${prefix}-active`,
            ...common,
            state: 'active',
            amount: stake,
            ...(rewards > 0n && { amountRewarded: rewards }),
          },
        ]
      : []),
    ...(activating > 0n
      ? [{ uid: `${prefix}-activating`, ...common, state: 'activating', amount: activating }]
      : []),
    ...requests.map(({ withdrawId, amount, epoch: recorded }) => {
      // The chain pays one epoch after the recorded one.
      const ready = recorded + 1n
      return {
        uid: `${prefix}-withdraw-${withdrawId}`,
        ...common,
        state: epoch !== undefined && ready <= epoch ? 'withdrawable' : 'deactivating',
        stateUpdatedAt: estimateEpochDate(ready, epoch),
        amount,
        details: { ...details, withdrawId },
      }
    }),
  ]
}

function estimateEpochDate(epoch: bigint, current: bigint | undefined): Date | undefined {
  if (current === undefined) return undefined
  return new Date(Date.now() + Number(epoch - current) * EPOCH_MS)
}
