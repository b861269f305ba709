import { secp256k1 } from '@noble/curves/secp256k1.js'
import { formatUnits, getAddress, type Hex, hexToBytes, keccak256 } from 'viem'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Page, Validator } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { monadStaking } from '../contracts/contract-interfaces.ts'
import { type Caller, readContract, skipRefusal } from '../contracts/read-contract.ts'
import { MONAD_STAKING_CONTRACT } from '../contracts/staking-config.ts'

/** Some dozens at once. */
export async function fetchMonadValidators(
  config: EvmCurrencyConfig,
  logger: Logger,
  cursor?: string,
): Promise<Page<Validator>> {
  const node = getNodeApi(config, logger)
  const start = Number(cursor ?? 0)
  const [isDone, next, ids] = await readContract(node, MONAD_STAKING_CONTRACT, {
    abi: monadStaking,
    functionName: 'getExecutionValidatorSet',
    args: [start],
  })
  const found = await mapWithConcurrencyLimit(10, ids, valId =>
    skipRefusal(
      fetchMonadValidator(config, node, valId, logger),
      logger,
      'fetchValidatorDetails: getValidator call failed',
      { valId: String(valId) },
    ),
  )
  const hasMore = !isDone && ids.length > 0 && next > start
  return {
    items: found.filter(one => one !== undefined),
    ...(hasMore && { next: String(next) }),
  }
}

export async function fetchMonadValidator(
  config: EvmCurrencyConfig,
  node: Caller,
  valId: bigint,
  logger: Logger,
): Promise<Validator & { hasName: boolean }> {
  const answer = await readContract(node, MONAD_STAKING_CONTRACT, {
    abi: monadStaking,
    functionName: 'getValidator',
    args: [valId],
  })
  const [, , balance, , commission, , , , , , publicKey] = answer
  const name = await fetchValidatorName(config, publicKey).catch((error: unknown) => {
    const details = { chainId: config.chainId, secp: publicKey, error }
    logger('coin-evm/staking', 'fetchValidatorName: validator-info lookup failed', details)
  })
  return {
    id: String(valId),
    address: toAddress(publicKey),
    name: name ?? `Validator ${valId}`,
    hasName: name !== undefined,
    commissionRate: formatUnits(commission, 18),
    balance,
    apy: 0,
  }
}

function toAddress(publicKey: Hex): string {
  const point = secp256k1.Point.fromBytes(hexToBytes(publicKey)).toBytes(false)
  return getAddress(`0x${keccak256(point.slice(1)).slice(-40)}`)
}

const HOUR = 3_600_000

/** Whoever runs a validator publishes its name under its key. */
const fetchValidatorName = createAsyncCache(
  async ({ validatorNamesUri }: EvmCurrencyConfig, publicKey: string) => {
    if (!validatorNamesUri) return undefined
    const url = `${validatorNamesUri.replace(/\/$/, '')}/${publicKey.slice(2).toLowerCase()}.json`
    const name = (await findOnService(network({ url })))?.data?.name
    return typeof name === 'string' ? name.trim() || undefined : undefined
  },
  ({ chainId }, publicKey) => `${chainId}-${publicKey}`,
  { ttl: 6 * HOUR, max: 1000 },
)
