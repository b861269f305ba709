import { type EvmCurrencyConfig, isTalisoExplorer } from '../config.ts'
import type { ExplorerApi } from './explorer-api.ts'
import { etherscanLikeExplorerApi } from './scan-explorer.ts'
import { talisoExplorerApi } from './taliso-explorer.ts'

export function getExplorerApi({ explorer }: EvmCurrencyConfig): ExplorerApi {
  return isTalisoExplorer(explorer) ? talisoExplorerApi : etherscanLikeExplorerApi
}
