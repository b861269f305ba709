import protobuf from 'protobufjs'
import { expect, test } from 'vitest'
import { readSigningServicesConfig, type ServiceRequest } from '../core/signing-services.ts'
import { createTronContextModule } from './tron.ts'

// The part of the chain's public message definitions that such a payment uses.
const { root } = protobuf.parse(`
  syntax = "proto3";
  message Any { string type_url = 1; bytes value = 2; }
  message Contract { int32 type = 1; Any parameter = 2; bytes provider = 3; }
  message Raw {
    bytes ref_block_bytes = 1; int64 ref_block_num = 3; bytes ref_block_hash = 4;
    int64 expiration = 8; repeated Contract contract = 11; int64 timestamp = 14;
  }
  message TransferAsset { bytes asset_name = 1; bytes to_address = 3; int64 amount = 4; }
`)
const encode = (name: string, fields: object) => {
  const type = root.lookupType(name)
  return Uint8Array.from(type.encode(type.create(fields)).finish())
}
const pay = (token: string, type = 2) =>
  encode('Raw', {
    refBlockBytes: Uint8Array.of(1, 2),
    expiration: 1_900_000_000_000,
    contract: [
      {
        type,
        parameter: {
          typeUrl: 'type.googleapis.com/protocol.TransferAssetContract',
          value: encode('TransferAsset', { assetName: new TextEncoder().encode(token), amount: 7 }),
        },
      },
    ],
    timestamp: 1_800_000_000_000,
  })

async function load(rawTransaction: Uint8Array, answer: unknown = []) {
  const asked: unknown[] = []
  const ask = async ({ params }: ServiceRequest) => {
    asked.push(params?.id)
    return answer
  }
  const module = createTronContextModule(readSigningServicesConfig(), ask)
  return { contexts: await module.getContexts({ rawTransaction }, ['TRON_TOKEN']), asked }
}

test('the device is told which token a payment moves', async () => {
  const known = [{ descriptor: { data: '', signatures: { prod: 'abcd' } } }]
  expect(await load(pay('1002000'), known)).toEqual({
    contexts: [{ type: 'TRON_TOKEN', payload: 'abcd' }],
    asked: ['tron/trc10/1002000'],
  })
  const { contexts } = await load(pay('1002000'), [{ descriptor: { data: '', signatures: {} } }])
  const text = '[ContextModule] HttpTokenDataSource: no token metadata for asset id 1002000'
  expect(contexts).toMatchObject([{ type: 'ERROR', error: { message: text } }])
})

test.each([
  ['coins', pay('1002000', 1)],
  ['a contract', pay('1002000', 31)],
  ['a token with letters', pay('10x')],
  ['a token without a name', pay('')],
  ['half a transaction', pay('1002000').slice(0, 40)],
])('nobody is asked about %s', async (_what, rawTransaction) => {
  expect(await load(rawTransaction)).toEqual({ contexts: [], asked: [] })
})
