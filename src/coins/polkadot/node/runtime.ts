import { getDynamicBuilder, getLookupFn } from '@polkadot-api/metadata-builders'
import {
  Bytes,
  decAnyMetadata,
  Option,
  type UnifiedMetadata,
  unifyMetadata,
} from '@polkadot-api/substrate-bindings'
import { fromHex, toHex } from '@polkadot-api/utils'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from './ask-node.ts'

/** The chain's program, as it describes itself: what it stores, takes and answers, and in which bytes. */
export type Runtime = {
  specVersion: number
  transactionVersion: number
  genesisHash: string
  /** As the node gave it; its digest is signed. */
  bytes: Uint8Array
  metadata: UnifiedMetadata
  lookup: ReturnType<typeof getLookupFn>
  builder: ReturnType<typeof getDynamicBuilder>
}

type Versions = Pick<Runtime, 'specVersion' | 'transactionVersion'>

/** A megabyte, so it comes with the first transaction or stake, and anew when the chain changes it. */
export async function loadRuntime(context: CoinApiContext): Promise<Runtime> {
  return fetchRuntime(context, await fetchVersions(context))
}

const fetchVersions = createAsyncCache(
  (context: CoinApiContext) => askNode<Versions>(context, 'state_getRuntimeVersion'),
  ({ currencyId }) => currencyId,
  { ttl: 60_000 },
)

const METADATA_VERSION = '0x0f000000'

const fetchRuntime = createAsyncCache(
  async (
    context: CoinApiContext,
    { specVersion, transactionVersion }: Versions,
  ): Promise<Runtime> => {
    const [answer, genesisHash] = await Promise.all([
      askNode<string>(context, 'state_call', ['Metadata_metadata_at_version', METADATA_VERSION]),
      askNode<string>(context, 'chain_getBlockHash', [0]),
    ])
    const bytes = Option(Bytes()).dec(answer)
    if (!bytes) throw new Error('The node does not describe its chain')
    const runtime = { specVersion, transactionVersion, genesisHash, ...readMetadata(bytes) }
    const described = readConstant<{ spec_version: number }>(runtime, 'System', 'Version')
    if (described.spec_version !== specVersion) throw new Error('The chain is changing its version')
    return runtime
  },
  ({ currencyId }, { specVersion }) => `${currencyId} ${specVersion}`,
  { ttl: Number.POSITIVE_INFINITY, max: 4 },
)

export function readMetadata(bytes: Uint8Array) {
  const metadata = unifyMetadata(decAnyMetadata(bytes))
  const lookup = getLookupFn(metadata)
  return { bytes, metadata, lookup, builder: getDynamicBuilder(lookup) }
}

type Description = Pick<Runtime, 'metadata' | 'builder'>

export function readConstant<Value>(
  { metadata, builder }: Description,
  pallet: string,
  name: string,
): Value {
  const constants = metadata.pallets.find(one => one.name === pallet)?.constants
  const constant = constants?.find(one => one.name === name)
  if (!constant) throw new Error(`The chain has no ${pallet}.${name}`)
  return builder.buildConstant(pallet, name).dec(constant.value)
}

/** What an account must hold to exist. */
export const getExistentialDeposit = (runtime: Description): bigint =>
  readConstant(runtime, 'Balances', 'ExistentialDeposit')

/** Asks the chain's program. `name` is the API's, with the function's. */
export async function callRuntime(
  context: CoinApiContext,
  name: string,
  parameters: Uint8Array,
): Promise<Uint8Array> {
  return fromHex(await askNode<string>(context, 'state_call', [name, toHex(parameters)]))
}
