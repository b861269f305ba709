import { serializeSignature } from 'viem'
import { parseTransaction, type TransactionSerializableCIP64 } from 'viem/celo'
import type { EvmCurrencyConfig } from '#coins/evm/config.ts'
import { createEvmSigner, type EvmSigner } from '#coins/evm/device-app/evm-signer.ts'
import { createOlderAppClient } from '#coins/evm/device-app/older/older-app-client.ts'
import { createEvmSetup } from '#coins/evm/signer.ts'
import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { UpdateYourApp } from '#core/errors/device-errors.ts'
import { StatusCodes, TransportStatusError } from '#core/errors/transport-status.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import { isVersionAtLeast } from '#device/kit/app-version-check.ts'
import { findFeeToken } from './node/fee-currencies.ts'

type Cip64 = `0x7b${string}`

const APP_NAME = 'Celo'
const FIRST_VERSION = '1.7.0'

/** Older apps refuse the address with it. */
class AddressRefused extends TransportStatusError {
  constructor() {
    super(StatusCodes.APP_UPDATE_REQUIRED)
  }
}

/** The Celo app speaks as Ethereum's once did. */
export function createCeloSigner(session: KitSession, currency?: CryptoCurrency): EvmSigner {
  const client = createOlderAppClient(session, { '6a15': AddressRefused })
  const { signPersonalMessage, signTypedData } = createEvmSigner(session, currency)
  return {
    signPersonalMessage,
    signTypedData,
    async getAddress(path, { verify: checkOnDevice } = {}) {
      const chainId = currency && getCurrencyConfiguration<EvmCurrencyConfig>(currency.id).chainId
      try {
        return await client.getAddress(path, { checkOnDevice, chainId })
      } catch (error) {
        if (!(error instanceof AddressRefused)) throw error
        const version = await client.getVersion().catch(() => undefined)
        if (!version || isVersionAtLeast(version, FIRST_VERSION)) throw error
        throw new UpdateYourApp(undefined, { managerAppName: APP_NAME })
      }
    },
    async signTransaction(path, transaction) {
      const parsed = parseTransaction(transaction as Cip64) as TransactionSerializableCIP64
      const { chainId, to, data, feeCurrency } = parsed
      const feeToken = findFeeToken(feeCurrency)?.contractAddress
      const call = { chainId, to, data, otherTokens: feeToken ? [feeToken] : [] }
      const { r, s, v } = await client.signTransaction(path, transaction, call)
      return serializeSignature({ r, s, yParity: readParity(v) })
    },
  }
}

function readParity(v: number): number {
  if (v === 0 || v === 1) return v
  if (v === 27 || v === 28) return v - 27
  throw new Error(`celo: unsupported signature v value returned by device: ${v}`)
}

export const celoSetup = createEvmSetup(createCeloSigner)
