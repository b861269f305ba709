import type { Memo } from '@stellar/stellar-base'
import { jsonService, type Query, type SandboxService } from '../../service.ts'
import type { Entry, Ledger, ResultCodes, StellarChain } from './chain.ts'
import { toAccount } from './read-transaction.ts'
import { describeAsset, writeAmount } from './run.ts'

/** Fewer than anybody asks for: a short page is not the last one. */
const PAGE_SIZE = 2

/** The part of the ledger's REST service that the wallet uses. */
export function createHorizonService(chain: StellarChain): SandboxService {
  const listSteps = () =>
    chain
      .listEntries()
      .flatMap(entry => entry.steps.map((step, index) => ({ ...step, index, entry })))
      .reverse()

  return jsonService('horizon', {
    '/accounts/:address'({ address = '' }) {
      chain.keepTime()
      const account = chain.getAccount(address)
      if (!account) return notFound()
      const { coins, sequence, assets, needsMemo } = account
      return {
        account_id: address,
        sequence: String(sequence),
        subentry_count: assets.size,
        num_sponsoring: 0,
        num_sponsored: 0,
        thresholds: { low_threshold: 0, med_threshold: 0, high_threshold: 0 },
        signers: [{ key: address, weight: 1, type: 'ed25519_public_key' }],
        data: needsMemo ? { 'config.memo_required': btoa('1') } : {},
        balances: [
          ...[...assets].map(([name, amount]) => {
            const [asset_code = '', asset_issuer] = name.split(':')
            return {
              balance: writeAmount(amount),
              limit: '922337203685.4775807',
              buying_liabilities: '0.0000000',
              selling_liabilities: '0.0000000',
              is_authorized: true,
              asset_type: asset_code.length > 4 ? 'credit_alphanum12' : 'credit_alphanum4',
              asset_code,
              asset_issuer,
            }
          }),
          {
            balance: writeAmount(coins),
            buying_liabilities: '0.0000000',
            selling_liabilities: '0.0000000',
            asset_type: 'native',
          },
        ],
      }
    },

    '/accounts/:address/operations'({ address = '', ...query }) {
      if (!chain.getAccount(address)) return notFound()
      const own = listSteps().filter(
        ({ entry, effects }) =>
          entry.transaction.source === address || effects.some(one => one.address === address),
      )
      const records = own.map(step => describeStep(step))
      return toPage(records, query, ({ id }) => [BigInt(id)])
    },

    '/accounts/:address/effects'({ address = '', ...query }) {
      if (!chain.getAccount(address)) return notFound()
      const records = listSteps().flatMap(({ id, effects }) =>
        effects
          .map((effect, index) => ({ ...effect, paging_token: `${id}-${index + 1}` }))
          .filter(effect => effect.address === address)
          .reverse(),
      )
      return toPage(records, query, ({ paging_token }) => paging_token.split('-').map(BigInt))
    },

    '/operations/:id': ({ id }) => {
      const step = listSteps().find(one => String(one.id) === id)
      return step ? describeStep(step) : notFound()
    },
    '/ledgers/:height/operations'({ height, cursor = '0' }) {
      const later = listSteps()
        .reverse()
        .filter(({ id, entry }) => entry.ledger.height === Number(height) && id > BigInt(cursor))
      return embed(later.slice(0, PAGE_SIZE).map(describeStep))
    },

    '/': () => ({ network_passphrase: 'Public Global Stellar Network ; September 2015' }),
    '/ledgers'() {
      chain.keepTime()
      return embed([describeLedger(chain.getLedger() as Ledger)])
    },

    '/ledgers/:height'({ height }) {
      const ledger = chain.getLedger(Number(height))
      return ledger ? describeLedger(ledger) : notFound()
    },

    '/fee_stats': () => ({
      last_ledger_base_fee: '100',
      ledger_capacity_usage: '0.31',
      fee_charged: { max: '50000', min: '100', mode: '100' },
    }),

    'POST /transactions'(_query, body) {
      chain.keepTime()
      const { hash, codes } = chain.submit((body as { tx: string }).tx)
      return codes ? refuse(codes) : { hash, successful: true }
    },

    '/transactions/:hash'({ hash }) {
      chain.keepTime()
      const entry = chain.listEntries().find(one => one.hash === hash)
      return entry ? { hash, successful: entry.isSuccessful } : notFound()
    },
  })
}

function toPage<Item extends object>(
  items: Item[],
  { cursor, limit }: Query,
  placeOf: (item: Item) => bigint[],
) {
  const end = cursor?.split('-').map(BigInt)
  const isBefore = (item: Item) => {
    if (!end) return true
    const [id = 0n, number = 0n] = placeOf(item)
    const [lastId = 0n, lastNumber = 0n] = end
    return id < lastId || (id === lastId && number < lastNumber)
  }
  return embed(items.filter(isBefore).slice(0, Math.min(Number(limit), PAGE_SIZE)))
}

const embed = (records: object[]) => ({ _embedded: { records } })

const notFound = () => Response.json({ title: 'Resource Missing', status: 404 }, { status: 404 })

const refuse = (result_codes: ResultCodes) =>
  Response.json(
    {
      title: 'Transaction Failed',
      status: 400,
      detail: 'The transaction failed when submitted to the stellar network.',
      extras: { result_codes },
    },
    { status: 400 },
  )

const describeLedger = ({ height, hash, time }: Ledger) => ({
  sequence: height,
  hash,
  closed_at: time.toISOString(),
})

type Step = Entry['steps'][number] & { entry: Entry & { ledger: Ledger } }

function describeStep({ id, operation, entry }: Step) {
  const { hash, transaction, isSuccessful, ledger } = entry
  const { source, sequence, fee, memo } = transaction
  const created_at = ledger.time.toISOString()
  return {
    id: String(id),
    paging_token: String(id),
    created_at,
    transaction_successful: isSuccessful,
    source_account: source,
    transaction_hash: hash,
    transaction: {
      hash,
      created_at,
      source_account: source,
      source_account_sequence: sequence,
      fee_account: source,
      fee_charged: fee,
      ...describeMemo(memo),
    },
    ...describeOperation(operation, source),
  }
}

const describeMemo = ({ type, value }: Memo) => ({
  memo_type: type,
  ...(value && {
    memo: Buffer.from(value).toString(type === 'hash' || type === 'return' ? 'base64' : 'utf8'),
  }),
})

function describeOperation(operation: Step['operation'], source: string): object {
  switch (operation.type) {
    case 'createAccount': {
      const { destination: account, startingBalance: starting_balance } = operation
      return { type: 'create_account', funder: source, account, starting_balance }
    }
    case 'payment': {
      const { destination, amount, asset } = operation
      const to = toAccount(destination)
      const muxed = to === destination ? {} : { to_muxed: destination }
      return { type: 'payment', from: source, to, ...muxed, amount, ...describeAsset(asset) }
    }
    case 'changeTrust': {
      const { limit } = operation
      const [asset_code, asset_issuer] = String(operation.line).split(':')
      return { type: 'change_trust', trustor: source, limit, asset_code, asset_issuer }
    }
    default:
      return { type: operation.type }
  }
}
