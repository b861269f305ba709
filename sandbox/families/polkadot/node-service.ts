import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { Bytes, Option, u32 } from '@polkadot-api/substrate-bindings'
import { jsonService, type SandboxService } from '../../service.ts'
import { type PolkadotChain, Refusal } from './chain.ts'

// biome-ignore lint/suspicious/noExplicitAny: each method has parameters of its own
type Method = (...params: any[]) => unknown

const toHex = (bytes: Uint8Array) => `0x${bytesToHex(bytes)}`

/** The part of a node's JSON-RPC interface that the wallet uses. */
export function createNodeService(chains: Map<string, PolkadotChain>): SandboxService {
  const methodsOf = new Map([...chains].map(([id, chain]) => [id, listMethods(chain)]))
  return jsonService('polkadot', {
    '/:id': ({ id = '' }, body) => {
      const { method, params = [] } = body as { method: string; params?: unknown[] }
      chains.get(id)?.keepTime()
      const answer = methodsOf.get(id)?.[method]
      if (!answer) return { error: { code: -32601, message: 'Method not found' } }
      try {
        return { result: answer(...params) }
      } catch (thrown) {
        if (!(thrown instanceof Refusal)) throw thrown
        return { error: { code: 1010, message: 'Invalid Transaction', data: thrown.message } }
      }
    },
  })
}

function listMethods(chain: PolkadotChain): Record<string, Method> {
  const { network } = chain
  const { builder } = network
  const latest = () => chain.openHeight() - 1
  const heightOf = (hash?: string) =>
    hash
      ? Array.from({ length: latest() + 1 }, (_, height) => height).find(
          one => chain.getHash(one) === hash,
        )
      : latest()

  const stored = storedValues(chain)
  const read = (key: string): string | null => {
    const entry = stored.find(({ prefix }) => key.startsWith(prefix))
    const value = entry?.read(...entry.keys.dec(key))
    return entry && value !== undefined ? toHex(entry.codec.enc(value)) : null
  }

  const answerCalls: Record<string, (data: Uint8Array) => Uint8Array> = {
    Metadata_metadata_at_version: () => Option(Bytes()).enc(network.bytes),
    TransactionPaymentApi_query_info: data => {
      const length = u32.dec(data.slice(-4))
      if (length !== data.length - 4) throw new Error('The length is not that of the transaction')
      return builder.buildRuntimeCall('TransactionPaymentApi', 'query_info').value.enc({
        weight: { ref_time: 300_000_000n, proof_size: 6000n },
        class: { type: 'Normal' },
        partial_fee: chain.getFee(length),
      })
    },
    DryRunApi_dry_run_call: data => {
      const [origin] = builder.buildRuntimeCall('DryRunApi', 'dry_run_call').args.inner
      if (!origin) throw new Error('The call has no origin')
      const who = origin.dec(data)
      const start = origin.enc(who).length
      const failure = chain.findFailure(who.value.value, data.slice(start, -4))
      return concatBytes(Uint8Array.of(0), encodeOutcome(chain, failure), new Uint8Array(3))
    },
  }

  return {
    chain_getFinalizedHead: () => chain.getHash(latest()),
    chain_getBlockHash: (height: number | number[] = latest()) =>
      Array.isArray(height)
        ? height.map(one => chain.getHash(one) ?? null)
        : (chain.getHash(height) ?? null),
    chain_getHeader(hash?: string) {
      const height = heightOf(hash)
      if (height === undefined) return null
      return { number: `0x${height.toString(16)}`, parentHash: chain.getHash(height - 1) }
    },
    chain_getBlock(hash?: string) {
      const height = heightOf(hash)
      if (height === undefined) return null
      const entries = chain.getBlock(height)?.entries ?? []
      return { block: { extrinsics: entries.map(({ transaction }) => transaction.raw) } }
    },
    state_getRuntimeVersion: () => ({
      specName: network.program,
      specVersion: 2_000_000,
      transactionVersion: 15,
    }),
    state_getStorage: (key: string) => read(key),
    state_queryStorageAt: (keys: string[]) => [
      { block: chain.getHash(latest()), changes: keys.map(key => [key, read(key)]) },
    ],
    state_getKeysPaged(prefix: string, count: number, start?: string | null) {
      const entry = stored.find(one => prefix.startsWith(one.prefix))
      const keys = (entry?.list?.() ?? []).map(one => entry?.keys.enc(...one) ?? '').sort()
      return keys.filter(key => key.startsWith(prefix) && (!start || key > start)).slice(0, count)
    },
    state_call(name: string, data: string) {
      const answer = answerCalls[name]
      if (!answer) throw new Error(`no ${name} here`)
      return toHex(answer(hexToBytes(data.slice(2))))
    },
    system_accountNextIndex: (address: string) => chain.getCurrentAccount(address)?.sequence ?? 0,
    author_submitExtrinsic: (raw: string) => chain.submit(raw),
    author_pendingExtrinsics: () => chain.listWaiting().map(({ transaction }) => transaction.raw),
  }
}

/** The chain's own codecs write the names of its failures. */
function encodeOutcome({ network }: PolkadotChain, failure?: string): Uint8Array {
  const { builder } = network
  const post_info = { actual_weight: undefined, pays_fee: { type: 'Yes' } }
  if (!failure) return Uint8Array.of(0, 0, 0)
  const [type, name] = failure.split('.') as [string, string?]
  const inner = { type, ...(name && { value: { type: name } }) }
  const isOfChain = type === 'Token' || !name
  const error = isOfChain ? inner : { type: 'Module', value: inner }
  const outcome = builder.buildDefinition(network.outcomeType)
  return outcome.enc({ success: false, value: { post_info, error } })
}

type Stored = {
  prefix: string
  keys: { enc(...keys: unknown[]): string; dec(key: string): unknown[] }
  codec: { enc(value: unknown): Uint8Array }
  // biome-ignore lint/suspicious/noExplicitAny: each entry has keys of its own
  read(...keys: any[]): unknown
  /** The keys of all values. */
  list?: (() => unknown[][]) | undefined
}

function storedValues(chain: PolkadotChain): Stored[] {
  const { network, validators } = chain
  const { builder, unit } = network
  const elected = validators.slice(0, -2)
  const backersOf = (validator: string) =>
    chain
      .listLedgers()
      // The chain puts a stake behind one of those whom its owner has chosen.
      .filter(([, { targets }]) => targets.find(target => elected.includes(target)) === validator)
      .map(([who, { active }]) => ({ who, value: active }))
  const own = 10_000n * unit

  const entry = (
    pallet: string,
    name: string,
    read: Stored['read'],
    list?: () => unknown[][],
  ): Stored => {
    const { keys, value: codec } = builder.buildStorage(pallet, name)
    return { prefix: keys.enc(), keys, codec, read, list }
  }
  return [
    entry('System', 'Account', (address: string) => {
      const account = chain.getAccount(address)
      if (!account) return undefined
      const reserved = chain.getLedger(address)?.total ?? 0n
      return {
        nonce: account.sequence,
        consumers: reserved > 0n ? 1 : 0,
        providers: 1,
        sufficients: 0,
        data: { free: account.balance - reserved, reserved, frozen: 0n, flags: 1n << 127n },
      }
    }),
    entry('Timestamp', 'Now', () => BigInt(chain.getBlock()?.time.getTime() ?? 0)),
    entry('Staking', 'Bonded', (address: string) => chain.getLedger(address) && address),
    entry('Staking', 'Ledger', (stash: string) => {
      const ledger = chain.getLedger(stash)
      return ledger && { stash, ...ledger }
    }),
    entry('Staking', 'ActiveEra', () => ({
      index: chain.getEra(),
      start: BigInt(chain.getEra() * network.eraLength),
    })),
    entry('Staking', 'Nominators', (address: string) => {
      const { targets = [] } = chain.getLedger(address) ?? {}
      return targets.length > 0 ? { targets, submitted_in: 0, suppressed: false } : undefined
    }),
    entry('Staking', 'MinNominatorBond', () => chain.minimumBond),
    entry('Staking', 'MinValidatorBond', () => 10_000n * unit),
    entry(
      'Staking',
      'Validators',
      (address: string) => {
        const index = validators.indexOf(address)
        if (index < 0) return undefined
        return { commission: (index % 5) * 20_000_000, blocked: index === 3 }
      },
      () => validators.map(address => [address]),
    ),
    entry(
      'Staking',
      'ErasStakersOverview',
      (era: number, address: string) => {
        if (era !== chain.getEra() || !elected.includes(address)) return undefined
        const backers = backersOf(address)
        const total = backers.reduce((sum, { value }) => sum + value, own)
        return { total, own, nominator_count: backers.length, page_count: 1 }
      },
      () => elected.map(address => [chain.getEra(), address]),
    ),
    entry('Staking', 'ErasStakersPaged', (_era: number, address: string) => {
      const others = backersOf(address)
      return { page_total: others.reduce((sum, { value }) => sum + value, 0n), others }
    }),
  ]
}
