import type { Asset, ChainOperation } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../config.ts'

export type HistoryRequest = {
  address: string
  firstBlock?: number
  lastBlock?: number
  /** Of the page before. */
  cursor?: string
  /** Without one, the whole history comes at once. */
  limit?: number
  /** Newest first unless told otherwise. */
  order?: 'asc' | 'desc'
}

export type HistoryPage = {
  lastCoinOperations: ChainOperation[]
  lastTokenOperations: ChainOperation[]
  lastNftOperations: ChainOperation[]
  lastInternalOperations: ChainOperation[]
  /** Empty when the history is complete. */
  nextPagingToken: string
}

export type ExplorerApi = {
  getOperations(
    config: EvmCurrencyConfig,
    logger: Logger,
    request: HistoryRequest,
  ): Promise<HistoryPage>
  discoverTokenAssets(
    config: EvmCurrencyConfig,
    logger: Logger,
    address: string,
    firstBlock?: number,
  ): Promise<Asset[]>
}
