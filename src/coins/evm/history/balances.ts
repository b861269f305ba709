import type { Asset, Balance, BalanceOptions } from '#core/model/coin-api.ts'
import type { OpenChain } from '../coin-api.ts'

/** The coins first, then every token that the address has ever received. */
export async function getEvmBalance(
  { config, logger, node, explorer }: OpenChain,
  address: string,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const { knownAssets = [], scanAssetsMinHeight } = options
  const readTokens = async (): Promise<Balance[]> => {
    const firstBlock = knownAssets.length > 0 ? scanAssetsMinHeight : undefined
    const found = await explorer.discoverTokenAssets(config, logger, address, firstBlock)
    const assets = indexByContract([...knownAssets, ...found], config.nativeContracts)
    const balances = await node.getTokenBalances(address, [...assets.keys()])
    return [...assets].flatMap(([contract, asset]) => {
      const value = balances.get(contract)
      return value === undefined ? [] : { value, asset }
    })
  }
  const [value, tokens] = await Promise.all([node.getCoinBalance(address), readTokens()])
  return [{ value, asset: { type: 'native' } }, ...tokens]
}

function indexByContract(assets: Asset[], nativeContracts: string[] = []): Map<string, Asset> {
  const byContract = new Map<string, Asset>()
  for (const asset of assets)
    if (asset.assetReference) byContract.set(asset.assetReference.toLowerCase(), asset)
  for (const contract of nativeContracts) byContract.delete(contract.toLowerCase())
  return byContract
}
