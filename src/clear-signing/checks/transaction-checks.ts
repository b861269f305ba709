import { base58 } from '@scure/base'
import { z } from 'zod'
import { toHexaString } from '#core/encoding/hex.ts'
import {
  ableDeviceModelSchema,
  defineContextLoader,
  deviceModelSchema,
  filledHexSchema,
  type LoaderTools,
} from '../core/context-loader.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'
import { typedMessageSchema } from '../core/typed-message.ts'

/** Unverified: the names by which the service knows what it checks, and its name of the chain. */
const paths = {
  ethereumTransaction: ['ethereum', 'transaction'],
  ethereumTypedData: ['ethereum', 'typed-data'],
  solanaTransaction: ['solana', 'transaction'],
} as const
export const SOLANA_MAINNET_CHECK_CHAIN = 'mainnet'

const source = 'HttpTransactionCheckDataSource'
const bytesSchema = z.instanceof(Uint8Array).refine(bytes => bytes.length > 0)

/** Looks for threats in what is about to be signed. The device shows the signed verdict. */
async function check(
  { config, ask, loadCertificate }: LoaderTools,
  targetDevice: string,
  path: readonly string[],
  data: object,
) {
  const answer = await ask({ url: config.web3checks.url, path, data, isQuestion: true }).catch(
    failWith(`${source}: Failed to fetch web3 check`),
  )
  const schema = z.object({ public_key_id: z.string(), descriptor: z.string() })
  const verdict = readAnswer(answer, schema, { invalid: `${source}: Invalid web3 check response` })
  const key = { keyId: verdict.public_key_id, keyUsage: 'tx_simulation_signer' }
  const certificate = await loadCertificate({ ...key, targetDevice })
  return { descriptor: verdict.descriptor, certificate }
}

export function ethereumTransactionCheckLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'EthereumTransactionCheckLoader',
    types: ['ETHEREUM_TRANSACTION_CHECK'],
    input: z.object({
      from: filledHexSchema,
      chainId: z.number(),
      transaction: bytesSchema,
      deviceModelId: ableDeviceModelSchema,
    }),
    async load({ from, chainId: chain, transaction, deviceModelId }) {
      const body = { tx: { from, raw: toHexaString(transaction) }, chain }
      const { descriptor: payload, certificate } = await check(
        tools,
        deviceModelId,
        paths.ethereumTransaction,
        body,
      )
      return [{ type: 'ETHEREUM_TRANSACTION_CHECK', payload, certificate }]
    },
  })
}

export function ethereumTypedDataCheckLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'EthereumTypedDataCheckLoader',
    types: ['ETHEREUM_TRANSACTION_CHECK'],
    input: z.object({
      from: filledHexSchema,
      data: typedMessageSchema,
      deviceModelId: ableDeviceModelSchema,
    }),
    async load({ from, data, deviceModelId }) {
      const { descriptor: payload, certificate } = await check(
        tools,
        deviceModelId,
        paths.ethereumTypedData,
        { msg: { from, data } },
      )
      return [{ type: 'ETHEREUM_TRANSACTION_CHECK', payload, certificate }]
    },
  })
}

export function solanaTransactionCheckLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'SolanaTransactionCheckLoader',
    types: ['SOLANA_TRANSACTION_CHECK'],
    input: z.object({
      transactionCheck: z.object({
        from: z.string().min(1),
        transactionBytes: bytesSchema,
        chain: z.string(),
      }),
      deviceModelId: deviceModelSchema,
    }),
    async load({ transactionCheck: { from, transactionBytes, chain }, deviceModelId }) {
      const body = { tx: { from, raw: base58.encode(transactionBytes) }, chain }
      const { descriptor, certificate } = await check(
        tools,
        deviceModelId,
        paths.solanaTransaction,
        body,
      )
      return [{ type: 'SOLANA_TRANSACTION_CHECK', payload: { descriptor }, certificate }]
    },
  })
}
