import { Cl, type ClarityValue, cvToHex } from '@stacks/transactions'
import { expect, test } from 'vitest'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import type { IndexerEntry } from '../node/records.ts'
import { toChainOperations } from './chain-operations.ts'

const own = 'SP3KS7VMY2ZNE6SB88PHR4SKRK2EEPHS8N8MCCBR9'
const other = 'SP000000000000000000002Q6VF78'
const batches = 'SP3FBR2AGK5H9QBDH3EEN6DF8EK8JY7RX8QJ5SVTE.send-many-memo'

type Call = [sender: string, contract: string, name: string, args: ClarityValue[]]

async function read(
  [sender_address, contract_id, function_name, args]: Call,
  [sent, received]: [number, number],
  more: Partial<IndexerEntry['tx']> = {},
) {
  const tx = {
    ...{ tx_id: '0x1', tx_type: 'contract_call', tx_status: 'success', sender_address },
    ...{ nonce: 1, fee_rate: 10n, block_height: 5, block_hash: '0x5', burn_block_time: 1 },
    contract_call: {
      ...{ contract_id, function_name },
      function_args: args.map(value => ({ hex: cvToHex(value) })),
    },
    ...more,
  }
  const entry = { tx, stx_sent: BigInt(sent), stx_received: BigInt(received) }
  const items = await toChainOperations(entry, own, async () => `${contract_id}::asset`)
  const operations = toOperations(items, { id: 'js:2:stacks:key:', freshAddress: own })
  return operations.map(operation => [
    operation.type,
    operation.extra.internal ? 'part' : getSignedAmount(operation).toNumber(),
  ])
}

const pay = (to: string, amount: number) =>
  Cl.tuple({ to: Cl.principal(to), ustx: Cl.uint(amount), memo: Cl.bufferFromUtf8('hi') })
const batch = [Cl.list([pay(other, 5), pay(own, 3), pay(other, 2)])]
const nft = [Cl.uint(1), Cl.principal(own), Cl.principal(other)]

test.each<[string, Call, [number, number], [string, number | string][], object?]>([
  [
    'a batch with a payment to oneself',
    [own, batches, 'send-many', batch],
    [20, 3],
    [
      ['OUT', -20],
      ['OUT', 'part'],
      ['OUT', 'part'],
      ['OUT', 'part'],
      ['IN', 3],
    ],
  ],
  ['a batch of others', [other, batches, 'send-many', batch], [0, 3], [['IN', 3]]],
  [
    'a contract that takes coins',
    [own, `${other}.shop`, 'buy', []],
    [110, 0],
    [['CONTRACT_CALL', -110]],
  ],
  ['a contract that pays out', [other, `${other}.shop`, 'pay', []], [0, 7], [['IN', 7]]],
  [
    'a call that failed',
    [own, `${other}.shop`, 'buy', []],
    [10, 0],
    [['CONTRACT_CALL', -10]],
    { tx_status: 'abort_by_response' },
  ],
  [
    'a picture that is given away',
    [own, `${other}.art`, 'transfer', nft],
    [10, 0],
    [['CONTRACT_CALL', -10]],
  ],
  [
    'a call that somebody else pays',
    [own, `${other}.shop`, 'buy', []],
    [4, 0],
    [['CONTRACT_CALL', -4]],
    { sponsored: true, sponsor_address: other },
  ],
])('%s changes the balance as the chain does', async (_case, call, moved, expected, more) => {
  expect(await read(call, moved, more)).toEqual(expected)
})
