import { z } from 'zod'
import { findProtobufData, findProtobufNumber } from '#core/encoding/protobuf.ts'
import { defineContextLoader, type LoaderTools } from '../core/context-loader.ts'
import { signedDescriptorSchema } from '../core/signed-payload.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'

const source = 'HttpTokenDataSource'

/** The chain's own number for payments of tokens that are no contracts. */
const TRANSFER_ASSET_CONTRACT = 2n

export function trc10TokenLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'TokenContextLoader',
    types: ['TRON_TOKEN'],
    input: z.object({
      rawTransaction: z.instanceof(Uint8Array).refine(bytes => bytes.length > 0),
    }),
    async load({ rawTransaction }) {
      const assetId = extractTrc10AssetId(rawTransaction)
      return assetId ? [{ type: 'TRON_TOKEN', payload: await getSignature(tools, assetId) }] : []
    },
  })
}

async function getSignature({ config: { cal }, ask }: LoaderTools, assetId: string) {
  const answer = await ask({
    url: cal.url,
    path: ['tokens'],
    params: {
      id: `tron/trc10/${assetId}`,
      output: 'id,ticker,decimals,descriptor',
      ref: `branch:${cal.branch}`,
    },
  }).catch(failWith(`${source}: Failed to fetch token informations`))
  const token = z.object({ descriptor: signedDescriptorSchema(cal.mode) })
  const schema = z.tuple([token], z.unknown())
  const [{ descriptor }] = readAnswer(
    answer,
    schema.refine(([first]) => first.descriptor.signature),
    { invalid: `${source}: no token metadata for asset id ${assetId}` },
  )
  return descriptor.signature
}

/** The digits that name the token; nothing when the transaction pays with something else. */
export function extractTrc10AssetId(rawTransaction: Uint8Array): string | undefined {
  const contract = findProtobufData(rawTransaction, 11)
  if (findProtobufNumber(contract, 1) !== TRANSFER_ASSET_CONTRACT) return undefined
  const value = findProtobufData(findProtobufData(contract, 2), 2)
  const name = new TextDecoder('latin1').decode(findProtobufData(value, 1))
  return /^[0-9]+$/.test(name) ? name : undefined
}
