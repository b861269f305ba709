import { failure, type JsonRoutes } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import type { AleoChain } from './chain.ts'
import { loadLibrary } from './library.ts'
import { unseal } from './prover.ts'

const KEY = hashOf('aleo scanner')

type Filter = { programs?: string[]; results_per_page: number; page: number }

/** Finds what belongs to a view key. It forgets whom it knows, or is slow, when a test wants it to. */
export function createScanner(open: () => Promise<AleoChain>) {
  const registered = new Map<string, string>()
  let percentage = 100

  async function listRecords(viewKey: string) {
    const { GraphKey, RecordCiphertext, Field, ViewKey } = await loadLibrary()
    const chain = await open()
    const transactions = chain.listConfirmed()
    const spent = new Set(
      transactions
        .flatMap(({ execution, fee }) => [...execution.transitions, ...(fee.transitions ?? [])])
        .flatMap(({ inputs }) => inputs.flatMap(({ tag }) => tag ?? [])),
    )
    return transactions.flatMap(({ id, height, sender, execution, fee }) =>
      [...execution.transitions, ...(fee.transitions ?? [])].flatMap((transition, index) =>
        transition.outputs
          .filter(({ type }) => type === 'record')
          .flatMap(({ id: commitment, value = '' }) => {
            const key = ViewKey.from_string(viewKey)
            if (!RecordCiphertext.fromString(value).isOwner(key)) return []
            const tag = RecordCiphertext.tag(
              GraphKey.from_view_key(key),
              Field.fromString(commitment),
            ).toString()
            return {
              record_ciphertext: value,
              commitment,
              tag,
              program_name: transition.program,
              function_name: transition.function,
              // As the real one writes them at times.
              transaction_id: ` ${id}`,
              transition_index: index,
              block_height: height,
              block_timestamp: Math.floor(chain.timeOf(height) / 1000),
              sender,
              spent: spent.has(tag),
            }
          }),
      ),
    )
  }

  const routes: JsonRoutes = {
    'GET /scanner/mainnet/pubkey': () => ({ public_key: KEY, key_id: 'scanner-1' }),
    'POST /scanner/mainnet/register/encrypted': (_query, body) => {
      const { public_key, view_key } = unseal((body as { ciphertext: string }).ciphertext)
      if (public_key !== KEY) return failure(400, 'the request cannot be read')
      const uuid = hashOf(`${view_key} ${registered.size}`)
      registered.set(uuid, view_key)
      return { uuid }
    },
    'POST /scanner/mainnet/status': (_query, uuid) =>
      registered.has(uuid as string)
        ? { synced: percentage === 100, percentage }
        : failure(422, 'not registered'),
    'POST /scanner/mainnet/records/owned': async (_query, body) => {
      const { uuid, filter } = body as { uuid: string; filter: Filter }
      const viewKey = registered.get(uuid)
      if (!viewKey) return failure(422, 'not registered')
      const start = filter.page * filter.results_per_page
      const { programs } = filter
      if (percentage < 100) return []
      return (await listRecords(viewKey))
        .filter(({ program_name }) => programs?.includes(program_name) ?? true)
        .slice(start, start + filter.results_per_page)
    },
  }
  return {
    routes,
    forget: () => registered.clear(),
    read: (share: number) => {
      percentage = share
    },
  }
}
