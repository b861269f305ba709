import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Asset, Balance, BalanceOptions, Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import type { OpenChain } from '../coin-api.ts'

export type Coins = { free: bigint; bound: Stake[] }

/** The coins first, with those that are staked, then each stake, then every token ever received. */
export async function getEvmBalance(
  { config, logger, node, explorer }: OpenChain,
  address: string,
  readCoins: () => Promise<Coins>,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const { knownAssets = [], scanAssetsMinHeight } = options
  const readTokens = async (): Promise<Balance[]> => {
    const firstBlock = knownAssets.length > 0 ? scanAssetsMinHeight : undefined
    // A payment needs none that are new, and a sync asks for those that the history names.
    const searching = explorer.discoverTokenAssets(config, logger, address, firstBlock)
    const found = (await ifTold(searching)) ?? []
    const assets = indexByContract([...knownAssets, ...found], config.nativeContracts)
    const balances = await node.getTokenBalances(address, [...assets.keys()])
    return [...assets].map(([contract, asset]) => toldBalance(asset, balances.get(contract)))
  }
  const [{ free, bound }, tokens] = await Promise.all([readCoins(), readTokens()])
  const locked = bound.reduce((sum, { amount }) => sum + amount, 0n)
  const coins = { value: free + locked, asset: { type: 'native' }, ...(locked > 0n && { locked }) }
  return [
    coins,
    ...bound.map(stake => ({ value: stake.amount, asset: stake.asset, stake })),
    ...tokens,
  ]
}

function indexByContract(assets: Asset[], nativeContracts: string[] = []): Map<string, Asset> {
  const byContract = new Map<string, Asset>()
  for (const asset of assets)
    if (asset.assetReference) byContract.set(asset.assetReference.toLowerCase(), asset)
  for (const contract of nativeContracts) byContract.delete(contract.toLowerCase())
  return byContract
}
