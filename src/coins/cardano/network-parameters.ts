export type CardanoNetworkParameters = {
  identifier: string
  networkId: 0 | 1
  /** What tells the networks apart on the wire. */
  protocolMagic: number
  /** Milliseconds since 1970. */
  chainStartTime: number
  /** Milliseconds. */
  byronSlotDuration: number
  byronSlotsPerEpoch: number
  shelleyStartEpoch: number
  /** Milliseconds. */
  shelleySlotDuration: number
  shelleySlotsPerEpoch: number
  addressPrefix: string
  poolIdPrefix: string
}

const shared = {
  byronSlotDuration: 20_000,
  byronSlotsPerEpoch: 21_600,
  shelleySlotDuration: 1_000,
  shelleySlotsPerEpoch: 432_000,
  poolIdPrefix: 'pool',
}

const networks: Record<string, CardanoNetworkParameters> = {
  cardano: {
    ...shared,
    identifier: 'cardano',
    networkId: 1,
    protocolMagic: 764_824_073,
    chainStartTime: 1_506_203_091_000,
    shelleyStartEpoch: 208,
    addressPrefix: 'addr',
  },
  // Unverified: the start times seem to be those of a test network that was closed since.
  cardano_testnet: {
    ...shared,
    identifier: 'cardano_testnet',
    networkId: 0,
    protocolMagic: 1_097_911_063,
    chainStartTime: 1_563_999_616_000,
    shelleyStartEpoch: 74,
    addressPrefix: 'addr_test',
  },
}

export function getNetworkParameters(currencyId: string): CardanoNetworkParameters {
  const network = networks[currencyId]
  if (!network) throw new Error(`No network parameters set for ${currencyId}`)
  return network
}

/** Times of the chain are counted in slots. */
export function getSlotAt(date: number, network: CardanoNetworkParameters): number {
  const { chainStartTime, byronSlotDuration, shelleySlotDuration } = network
  const firstSlot = network.shelleyStartEpoch * network.byronSlotsPerEpoch
  const sinceThen = date - chainStartTime - firstSlot * byronSlotDuration
  return firstSlot + Math.floor(sinceThen / shelleySlotDuration)
}
