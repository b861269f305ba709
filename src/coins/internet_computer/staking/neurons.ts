import type { IcpNeuron } from '../account.ts'

/** In seconds. */
export const DAY = 86_400
export const VOTING_THRESHOLD = 14 * DAY
export const MAX_DISSOLVE_DELAY = 63_115_200

/** In the smallest unit. */
export const TRANSFER_FEE = 10_000n
export const MIN_STAKE = 100_000_000n

export type NeuronState = 'Locked' | 'Dissolving' | 'Dissolved' | 'Spawning' | 'Unknown'

/** `now` is in seconds, as all times of neurons. */
export function getNeuronState({ dissolveState, spawnsAt }: IcpNeuron, now: number): NeuronState {
  if (spawnsAt !== undefined) return 'Spawning'
  if (!dissolveState) return 'Unknown'
  if ('delay' in dissolveState) return dissolveState.delay > 0 ? 'Locked' : 'Dissolved'
  return dissolveState.endsAt > now ? 'Dissolving' : 'Dissolved'
}

/** Seconds until the stake could be paid out. */
export function getDissolveDelay({ dissolveState, spawnsAt }: IcpNeuron, now: number): number {
  if (spawnsAt !== undefined) return Math.max(0, spawnsAt - now)
  if (!dissolveState) return 0
  return 'delay' in dissolveState ? dissolveState.delay : Math.max(0, dissolveState.endsAt - now)
}

/** Both parts must be worth a neuron, and the new one pays for its transfer. */
export const getSplitLimits = ({ stake }: Pick<IcpNeuron, 'stake'>) => ({
  min: MIN_STAKE + TRANSFER_FEE,
  max: stake - MIN_STAKE,
})

/** What the network lets neurons decide on by following others, by its numbers. */
export const topics = {
  Unspecified: 0,
  NeuronManagement: 1,
  ExchangeRate: 2,
  NetworkEconomics: 3,
  Governance: 4,
  NodeAdmin: 5,
  ParticipantManagement: 6,
  SubnetManagement: 7,
  NetworkCanisterManagement: 8,
  Kyc: 9,
  NodeProviderRewards: 10,
  SnsDecentralizationSale: 11,
  IcOsVersionDeployment: 12,
  IcOsVersionElection: 13,
  SnsAndCommunityFund: 14,
  ApiBoundaryNodeManagement: 15,
  SubnetRental: 16,
  ProtocolCanisterManagement: 17,
  ServiceNervousSystemManagement: 18,
} as const

export type TopicName = keyof typeof topics

/** The account may vote with the neurons of others, too, where they let it. */
export const isOwnedBy = (principal: string, { controller }: IcpNeuron): boolean =>
  controller === principal
