import { cosmosCurrencyIds, getCosmosChain, getDenom } from '#coins/cosmos/config.ts'

export type Network = {
  id: string
  chainId: string
  prefix: string
  denom: string
  /** Of the framework that the chain is built with: each generation of nodes answers in its own way. */
  version: string
  /** The least that its nodes take for a unit of gas. */
  minimumGasPrice: string
  /** In which stakers are paid, where it is not the coin itself. */
  rewardDenom?: string
}

/** Digital dollars, as dYdX names them. */
export const dydxDollars = 'ibc/8E27BA2D5493AF5636760E354E46004562C46AB7EC0CC4C1CA14E9E20E2545B5'

/** As the public registry of these chains has them. */
const facts: Record<string, [chainId: string, version: string, minimumGasPrice: string]> = {
  cosmos: ['cosmoshub-4', 'v0.53.0', '0.005'],
  osmo: ['osmosis-1', 'v0.50.14', '0.03'],
  injective: ['injective-1', 'v0.50.9-evm', '160000000'],
  dydx: ['dydx-mainnet-1', 'v0.50.6', '12500000000'],
  babylon: ['bbn-1', 'v0.53.0', '0.002'],
  mantra: ['mantra-1', 'v0.53.0', '40000000000'],
  axelar: ['axelar-dojo-1', 'v0.45.16', '0.007'],
  crypto_org: ['crypto-org-chain-mainnet-1', 'v0.46.15', '0.025'],
  secret_network: ['secret-4', 'v0.50.13', '0.05'],
  stride: ['stride-1', 'v0.47.10', '0.0005'],
  coreum: ['coreum-mainnet-1', 'v0.50.9', '0.03125'],
  persistence: ['core-1', 'v0.53.0', '0'],
  desmos: ['desmos-mainnet', 'v0.47.5', '0.001'],
  xion: ['xion-mainnet-1', 'v0.53.0', '0.001'],
  nyx: ['nyx', 'v0.47.8', '0.025'],
  gonka: ['gonka-mainnet', 'v0.53.0', '0'],
}

export const networks: Network[] = cosmosCurrencyIds.flatMap(id => {
  const fact = facts[id]
  if (!fact) return []
  const [chainId, version, minimumGasPrice] = fact
  return [
    {
      id,
      chainId,
      version,
      minimumGasPrice,
      prefix: getCosmosChain(id).prefix,
      denom: getDenom(id),
      ...(id === 'dydx' && { rewardDenom: dydxDollars }),
    },
  ]
})
