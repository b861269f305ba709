import { InvalidParameterError } from '#core/errors/coin-errors.ts'
import type { Balance, CoinApi, CoinApiMethod } from '#core/model/coin-api.ts'

/**
 * What a chain's API extends. Chains without stakes or fee options need not mention them; every
 * other member fails until the chain gives its own.
 */
export function createBaseCoinApi(): CoinApi {
  return {
    lastBlock: unsupported('lastBlock'),
    getBlockInfo: unsupported('getBlockInfo'),
    getBlock: unsupported('getBlock'),
    getBalance: unsupported('getBalance'),
    listOperations: unsupported('listOperations'),
    getStakes: () => ({ items: [] }),
    getRewards: () => ({ items: [] }),
    getValidators: () => ({ items: [] }),
    getAccountInfo: () => ({ type: 'none' }),
    validateAddress: unsupported('validateAddress'),
    listFeeOptions: () => [],
    estimateFees: unsupported('estimateFees'),
    validateIntent: unsupported('validateIntent'),
    craftTransactionData: craftEmptyTransactionData,
    craftTransaction: unsupported('craftTransaction'),
    craftRawTransaction: unsupported('craftRawTransaction'),
    combine: unsupported('combine'),
    broadcast: unsupported('broadcast'),
    hashOf: unsupported('hashOf'),
  }
}

function unsupported(method: string) {
  return async (): Promise<never> => {
    throw new Error(`${method} is not supported`)
  }
}

export function craftEmptyTransactionData(): { type: 'none' } {
  return { type: 'none' }
}

/** The `getBalance` of a chain that has nothing to choose. */
export const withoutOptions =
  (readBalances: CoinApiMethod<[address: string], Balance[]>): CoinApi['getBalance'] =>
  async (context, address, options) => {
    if (options) {
      throw new InvalidParameterError('getBalance does not support the options parameter')
    }
    return readBalances(context, address)
  }

/** For the `combine` of a chain whose accounts sign with one key. */
export function takeOnlySignature(chain: string, signatures: readonly string[]): string {
  const [signature] = signatures
  if (signature && signatures.length === 1) return signature
  const count = signatures.filter(Boolean).length
  throw new Error(`${chain} combine expects exactly one signature, got ${count}`)
}
