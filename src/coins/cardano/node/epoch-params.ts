import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { CardanoConfig } from '../config.ts'

/** The figures from which the yield of pools is computed. */
export type EpochParams = {
  number?: number
  /** Lovelace, like the stake. */
  reserves?: string
  activeStake?: string
  params?: { a0?: number; rho?: number; tau?: number }
}

type Answer = {
  cardano?: {
    currentEpoch?: {
      number?: number
      adaPots?: { reserves?: string }
      activeStake_aggregate?: { aggregate?: { sum?: { amount?: string } } }
      protocolParams?: EpochParams['params']
    }
  }[]
}

export async function getEpochParams({
  testnet,
}: Pick<CardanoConfig, 'testnet'>): Promise<EpochParams> {
  const url = getEnv(
    testnet ? 'CARDANO_TESTNET_EPOCH_PARAMS_ENDPOINT' : 'CARDANO_EPOCH_PARAMS_ENDPOINT',
  )
  const { data } = await network<Answer>({ url: serviceUrl(url, ''), exactNumbers: true })
  const epoch = data.cardano?.[0]?.currentEpoch
  if (!epoch) throw new Error('Cardano epoch params: unexpected response shape')
  const { number, adaPots, activeStake_aggregate: stake, protocolParams } = epoch
  return {
    number,
    reserves: adaPots?.reserves,
    activeStake: stake?.aggregate?.sum?.amount,
    params: protocolParams,
  }
}
