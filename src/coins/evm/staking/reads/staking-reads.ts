import type { ChainOperation, Page, Stake, Validator } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { MONAD, SEI_EVM, ZERO_GRAVITY } from '../../chain-ids.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import {
  extractMonadKnownValIds,
  listPaidValidators,
  readStakingCall,
} from '../contracts/staking-history.ts'
import { fetchMonadStakes } from './monad-stakes.ts'
import { fetchMonadValidator, fetchMonadValidators } from './monad-validators.ts'
import { fetchSeiStakes, fetchSeiValidators } from './sei-stakes.ts'
import { fetchZeroGravityStakes } from './zero-gravity-stakes.ts'

/** Gives all that the address has ever sent. */
type ReadHistory = () => Promise<ChainOperation[]>
type StakingReads = {
  fetchStakes(
    config: EvmCurrencyConfig,
    address: string,
    logger: Logger,
    readHistory: ReadHistory,
  ): Promise<Stake[]>
  fetchValidators?(
    config: EvmCurrencyConfig,
    logger: Logger,
    cursor?: string,
  ): Promise<Page<Validator>>
}

const readsByChain: Partial<Record<number, StakingReads>> = {
  [SEI_EVM]: {
    fetchStakes: fetchSeiStakes,
    fetchValidators: (config, _logger, cursor) => fetchSeiValidators(config, cursor),
  },
  [MONAD]: {
    fetchStakes: async (config, address, logger, readHistory) =>
      fetchMonadStakes(
        config,
        address,
        logger,
        extractMonadKnownValIds(config.chainId, await readHistory(), logger),
      ),
    fetchValidators: fetchMonadValidators,
  },
  // Nothing on the chain lists its validators.
  [ZERO_GRAVITY]: {
    fetchStakes: async (config, address, logger, readHistory) =>
      fetchZeroGravityStakes(config, address, logger, listPaidValidators(await readHistory())),
  },
}

export async function fetchStakes(
  config: EvmCurrencyConfig,
  address: string,
  logger: Logger,
  readHistory: ReadHistory,
): Promise<Stake[]> {
  return readsByChain[config.chainId]?.fetchStakes(config, address, logger, readHistory) ?? []
}

export async function fetchValidators(
  config: EvmCurrencyConfig,
  logger: Logger,
  cursor?: string,
): Promise<Page<Validator>> {
  const page = readsByChain[config.chainId]?.fetchValidators?.(config, logger, cursor)
  return page ?? { items: [] }
}

type DecodedStake = { validatorAddress: string; amount?: bigint }

/** Whom a past operation gave a stake to, or took it from. */
export async function decodeStakingOperation(
  config: EvmCurrencyConfig,
  { extra, recipients }: Pick<Operation, 'extra' | 'recipients'>,
  mode: 'delegate' | 'undelegate',
  logger: Logger,
): Promise<DecodedStake | undefined> {
  const call = readStakingCall(config.chainId, mode, extra?.contractPayload)
  if (!call) return undefined
  const { valAddress, valId, amount } = call
  const validatorAddress =
    valAddress ?? (valId ? await getValidatorAddressById(config, valId, logger) : recipients[0])
  return validatorAddress ? { validatorAddress, ...(amount && { amount }) } : undefined
}

export function decodeRedelegation(
  { chainId }: Pick<EvmCurrencyConfig, 'chainId'>,
  { extra }: Pick<Operation, 'extra'>,
) {
  const call = readStakingCall(chainId, 'redelegate', extra?.contractPayload)
  if (!call?.valAddress || !call.dstValAddress || call.amount === undefined) return undefined
  const { valAddress: srcValidatorAddress, dstValAddress: dstValidatorAddress, amount } = call
  return { srcValidatorAddress, dstValidatorAddress, amount }
}

/** Monad's calls name a validator by its number. */
async function getValidatorAddressById(
  config: EvmCurrencyConfig,
  valId: string,
  logger: Logger,
): Promise<string | undefined> {
  try {
    const node = getNodeApi(config, logger)
    return (await fetchMonadValidator(config, node, BigInt(valId), logger)).address
  } catch (error) {
    const details = { currency: config.name, valId, error }
    logger('coin-evm/staking', 'getValidatorAddressById: getValidator call failed', details)
    return undefined
  }
}
