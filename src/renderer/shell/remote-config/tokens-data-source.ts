import type { CryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { NetworkDown, TalisoAPI4xx, TalisoAPI5xx } from '#core/network/network-errors.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'

/** Answers the core's questions about tokens through the store's cache. */
export function createTokensDataSource(
  dispatch: AppDispatch,
  { endpoints }: Pick<typeof calApi, 'endpoints'> = calApi,
): CryptoAssetsStore {
  return {
    async findTokenById(id) {
      const request = endpoints.findTokenById.initiate({ id }, { subscribe: false })
      return (await settle(dispatch(request))) ?? undefined
    },
    async findTokenByAddressInCurrency(address, currencyId, tokenIdentifier) {
      const query = {
        contract_address: address,
        network: currencyId,
        ...(tokenIdentifier !== undefined && { token_identifier: tokenIdentifier }),
      }
      const request = endpoints.findTokenByAddressInCurrency.initiate(query, { subscribe: false })
      return (await settle(dispatch(request))) ?? undefined
    },
    async getTokensSyncHash(currencyId) {
      const request = endpoints.getTokenListHash.initiate(currencyId, { subscribe: false })
      const hash = await settle(dispatch(request))
      if (!hash) throw new NetworkDown()
      return hash
    },
  }
}

async function settle<Data>(
  request: PromiseLike<{ data?: Data; error?: unknown }>,
): Promise<Data | undefined> {
  const { data, error } = await request
  if (error) throw toCryptoAssetsStoreError(error as RequestError)
  return data
}

type RequestError = { status?: number | string; error?: unknown; message?: string | undefined }

export function toCryptoAssetsStoreError({ status, error, message }: RequestError): Error {
  if (status === undefined) return new Error(message ?? 'Unknown crypto-assets store error')
  if (typeof status === 'string') {
    if (status === 'FETCH_ERROR') return new NetworkDown()
    if (status === 'TIMEOUT_ERROR') return new NetworkDown(String(error))
    if (status === 'NOT_CONFIGURED') return new ServiceNotConfigured(String(error))
    if (error === undefined) return new Error(status)
    return new Error(typeof error === 'string' ? error : `Unknown ${status.toLowerCase()} error`)
  }
  if (status >= 400 && status <= 499) return new TalisoAPI4xx(undefined, { status })
  if (status >= 500 && status <= 599) return new TalisoAPI5xx(undefined, { status })
  return new NetworkDown(undefined, { status })
}
