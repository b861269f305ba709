import { jsonService, type SandboxService } from '../../service.ts'
import type { PolkadotChain } from './chain.ts'

type Question = { address: string; page: number; row: number; block_range?: string }

/** Lists by account, as no node has them. */
export function createIndexerService(chains: Map<string, PolkadotChain>): SandboxService {
  const findChain = (id = ''): PolkadotChain => {
    const chain = chains.get(id)
    if (!chain) throw new Error(`no chain ${id}`)
    chain.keepTime()
    return chain
  }
  const list = (id: string | undefined, body: unknown) => {
    const { address, block_range = '1' } = body as Question
    return findChain(id)
      .listEntries(address, Math.max(1, Number(block_range.split('-')[0])))
      .map(({ hash, transaction, block }, index) => ({
        ...transaction,
        hash,
        common: {
          block_num: block.height,
          block_timestamp: Math.floor(block.time.getTime() / 1000),
          success: !transaction.failure,
          fee: String(transaction.fee),
          extrinsic_index: `${block.height}-${hash}`,
          event_idx: index,
        },
      }))
  }
  /** Nothing is null there. */
  const answerPage = (name: string, items: object[], body: unknown) => {
    const { page, row } = body as Question
    const part = items.slice(page * row, (page + 1) * row)
    return { code: 0, data: { count: items.length, [name]: part.length > 0 ? part : null } }
  }

  return jsonService('polkadot-indexer', {
    '/:id/api/v2/scan/transfers': ({ id }, body) => {
      const transfers = list(id, body)
        .filter(({ recipient }) => recipient)
        .map(({ hash, sender, recipient, amount, common }) => ({
          ...common,
          hash,
          from: sender,
          to: recipient,
          amount_v2: String(amount),
          module: 'balances',
        }))
      return answerPage('transfers', transfers, body)
    },
    '/:id/api/v2/scan/extrinsics': ({ id }, body) => {
      const { address } = body as Question
      const extrinsics = list(id, body)
        .filter(({ sender }) => sender === address)
        .map(({ hash, call, common }) => ({
          ...common,
          extrinsic_hash: hash,
          call_module: call.type.toLowerCase(),
          call_module_function: call.value.type,
        }))
      return answerPage('extrinsics', extrinsics, body)
    },
    '/:id/api/scan/extrinsic/params': ({ id }, body) => {
      const { extrinsic_index: indexes } = body as { extrinsic_index: string[] }
      const chain = findChain(id)
      const data = indexes.map(index => {
        const [height, hash] = index.split('-')
        const entries = chain.getBlock(Number(height))?.entries ?? []
        const { call } = entries.find(entry => entry.hash === hash)?.transaction ?? {}
        const params = Object.entries(call?.value.value ?? {}).map(([name, value]) => ({
          name,
          value: typeof value === 'bigint' ? String(value) : describe(value),
        }))
        return { extrinsic_index: index, params }
      })
      return { code: 0, data }
    },
    '/:id/api/scan/extrinsic': ({ id }, body) => {
      const { hash } = body as { hash: string }
      const chain = findChain(id)
      if (!chain.hasTransaction(hash)) {
        return { code: 10_004, message: 'Record Not Found', data: null }
      }
      const withdrawal = chain.findWithdrawal(hash)
      const values = withdrawal && [
        { type: 'AccountId', value: withdrawal.sender },
        { type: 'Balance', value: String(withdrawal.amount) },
      ]
      const event = values ? [{ event_id: 'Withdrawn', params: JSON.stringify(values) }] : []
      return { code: 0, data: { extrinsic_hash: hash, event } }
    },
    /** For the embedded app that stakes. */
    '/:id/validators': ({ id }) => findChain(id).validators,
    '/:id/api/v2/scan/account/reward_slash': () => ({ code: 0, data: { count: 0, list: null } }),
  })
}

const describe = (value: unknown): unknown =>
  Array.isArray(value) ? value.map(one => ({ Id: (one as { value: string }).value })) : value
