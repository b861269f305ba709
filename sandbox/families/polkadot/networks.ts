import { inflateRawSync } from 'node:zlib'
import { ed25519 } from '@noble/curves/ed25519.js'
import { merkleizeMetadata } from '@polkadot-api/merkleize-metadata'
import { getDynamicBuilder, getLookupFn } from '@polkadot-api/metadata-builders'
import {
  fromBufferToBase58,
  metadata as metadataCodec,
  u16,
  unifyMetadata,
} from '@polkadot-api/substrate-bindings'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { hashOf } from '../../services/hash.ts'
import assetHub from './asset-hub-metadata.json' with { type: 'json' }

/** One chain of the family, with the description that its nodes and devices go by. */
export type Network = ReturnType<typeof openNetwork>

const HOUR = 3_600_000

function openNetwork(id: string, program: string, prefix: number, eraHours: number) {
  const bytes = describe(prefix)
  const metadata = unifyMetadata(metadataCodec.dec(bytes))
  const { ticker, units } = getCryptoCurrencyById(id)
  const decimals = units[0]?.magnitude ?? 0
  const coin = { decimals, tokenSymbol: ticker }
  const lookup = getLookupFn(metadata)
  const builder = getDynamicBuilder(lookup)
  const balances = metadata.pallets.find(({ name }) => name === 'Balances')
  const deposit = balances?.constants.find(({ name }) => name === 'ExistentialDeposit')
  let tree: ReturnType<typeof merkleizeMetadata> | undefined
  return {
    id,
    program,
    eraLength: eraHours * HOUR,
    unit: 10n ** BigInt(decimals),
    bytes,
    /** What an account must hold to exist. */
    deposit: builder
      .buildConstant('Balances', 'ExistentialDeposit')
      .dec(deposit?.value ?? '0x') as bigint,
    builder,
    callType: lookup.call ?? 0,
    outcomeType: findOutcomeType(lookup),
    genesis: `0x${hashOf(`genesis of ${id}`)}`,
    addressOf: fromBufferToBase58(prefix),
    /** Takes a while, so only for who signs. */
    getTree: () => {
      tree ??= merkleizeMetadata(bytes, coin)
      return tree
    },
  }
}

/** Of the beginning of what a trial answers. */
function findOutcomeType(lookup: ReturnType<typeof getLookupFn>): number {
  const { apis } = lookup.metadata
  const trial = apis.find(({ name }) => name === 'DryRunApi')?.methods[0]
  const answer = trial && lookup(trial.output)
  const effects = answer?.type === 'result' ? answer.value.ok : undefined
  const outcome = effects?.type === 'struct' ? effects.value.execution_result : undefined
  if (!outcome) throw new Error('The description lacks the trial')
  return outcome.id
}

/** The real one of Polkadot's Asset Hub, without what no wallet asks for. */
function describe(prefix: number): Uint8Array {
  const bytes = new Uint8Array(inflateRawSync(Buffer.from(assetHub.packed, 'base64')))
  const decoded = metadataCodec.dec(bytes)
  if (decoded.metadata.tag !== 'v15') throw new Error('The file has another version')
  const system = decoded.metadata.value.pallets.find(({ name }) => name === 'System')
  const constant = system?.constants.find(({ name }) => name === 'SS58Prefix')
  if (constant) constant.value = `0x${Buffer.from(u16.enc(prefix)).toString('hex')}`
  return metadataCodec.enc(decoded)
}

export const networks = [
  openNetwork('polkadot', 'polkadot', 0, 24),
  openNetwork('assethub_polkadot', 'statemint', 0, 24),
  openNetwork('westend', 'westmint', 42, 6),
]

export const keyAt = (path: number[]): Uint8Array => ed25519Key(path)
export const publicKeyAt = (path: number[]): Uint8Array => ed25519.getPublicKey(keyAt(path))
