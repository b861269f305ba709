import { failure, type JsonRoutes } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import { type AleoChain, type ChainTransaction, getPublicSender, programOf } from './chain.ts'
import { CREDITS } from './library.ts'
import { TOKEN } from './token-program.ts'

export type AleoValidator = { address: string; stake: bigint; isOpen: boolean; commission: number }

/** The node's part. `open` gives the chain once the first accounts have their money. */
export function createNodeRoutes(
  open: () => Promise<AleoChain>,
  validators: AleoValidator[],
): JsonRoutes {
  const nameBlock = (height: number) => `ab1${hashOf(`aleo ${height}`)}`

  const describeBlock = (chain: AleoChain, height: number) => ({
    block_hash: nameBlock(height),
    previous_hash: nameBlock(height - 1),
    header: {
      metadata: { network: 0, height, timestamp: Math.floor(chain.timeOf(height) / 1000) },
    },
  })

  const describeFee = ({ fee }: ChainTransaction) => ({
    transition: fee.transitions?.[0] ?? {
      id: `au1${hashOf('fee')}`,
      program: CREDITS,
      function: 'fee_public',
      inputs: [{ type: 'public', id: '1field', value: `${fee.amount}u64` }],
      outputs: [
        {
          type: 'future',
          id: '2field',
          value: `{\n  program_id: credits.aleo,\n  function_name: fee_public,\n  arguments: [\n    ${fee.payer},\n    ${fee.amount}u64\n  ]\n}`,
        },
      ],
      tpk: '1group',
    },
  })

  return {
    '/v2/mainnet/block/height/latest': async () => (await open()).getHeight(),
    '/v2/mainnet/block/latest': async () => {
      const chain = await open()
      return describeBlock(chain, chain.getHeight())
    },
    '/v2/mainnet/block/:height': async ({ height }) => describeBlock(await open(), Number(height)),
    '/v2/mainnet/program/credits.aleo/mapping/:mapping/:address': async ({
      mapping = '',
      address = '',
    }) => {
      const { mappings } = await open()
      return mappings[mapping as keyof typeof mappings](address)
    },
    [`/v2/mainnet/program/${TOKEN}/mapping/account/:address`]: async ({ address = '' }) =>
      (await open()).mappings.tokens(address),
    '/v2/mainnet/transactions/address/:address': async ({ address = '', limit, offset }) => {
      const chain = await open()
      const all = chain.list(address)
      const end = Number(offset) + Number(limit)
      return {
        transactions: all.slice(Number(offset), end).map(transaction => ({
          transaction_id: transaction.id,
          transaction_status: 'Accepted',
          block_number: transaction.height,
          block_timestamp: String(Math.floor(chain.timeOf(transaction.height) / 1000)),
          ...programOf(transaction),
          sender_address: getPublicSender(transaction) ?? null,
          recipient_address: transaction.recipient ?? null,
          amount: transaction.amount === undefined ? null : Number(transaction.amount),
        })),
        pagination: { has_next: all.length > end },
      }
    },
    '/v2/mainnet/transaction/:id': async ({ id }) => {
      const found = (await open()).listConfirmed().find(one => one.id === id)
      if (!found) return failure(404, 'Transaction not found')
      return {
        status: 'Accepted',
        block_hash: nameBlock(found.height),
        block_height: found.height,
        fee_value: Number(found.fee.amount),
        execution: found.execution,
        fee: describeFee(found),
      }
    },
    '/v2/mainnet/memoryPool/transactions': async () =>
      (await open()).listWaiting().map(({ id, execution }) => ({ id, execution })),
    '/v2/mainnet/find/transitionID/:id': async ({ id }) => {
      const transitions = (await open()).listConfirmed().flatMap(one => one.execution.transitions)
      const found = transitions.find(({ outputs }) => outputs.some(output => output.id === id))
      return found?.id ?? failure(404, 'Transition not found')
    },
    '/v2/mainnet/committee/latest': () => ({
      members: Object.fromEntries(
        validators.map(({ address, stake, isOpen, commission }) => [
          address,
          [Number(stake), isOpen, commission],
        ]),
      ),
    }),
  }
}
