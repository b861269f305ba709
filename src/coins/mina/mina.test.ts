import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { Client } from 'mina-signer'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { addressToKey, isValidMinaAddress, keyToAddress } from './address.ts'
import { type MinaRecord, toChainOperations } from './history/list-operations.ts'
import { combine } from './transaction/craft-transaction.ts'
import type { MinaPayload } from './transaction/encode-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

const client = new Client({ network: 'mainnet' })
const other = 'B62qpJZZ8KcQTkPaoonqJ6GMyph2TW3LrgEQBYoMsYL23hiGvRXWRy6'

test('addresses are those of the chain’s library, for both halves of the curve', () => {
  const addresses = Array.from({ length: 8 }, () => client.genKeys().publicKey)
  for (const address of [other, ...addresses]) {
    const key = client.publicKeyToRaw(address)
    expect([keyToAddress(key), bytesToHex(addressToKey(address))]).toEqual([address, key])
    expect(isValidMinaAddress(address)).toBe(true)
  }
  expect(isValidMinaAddress(`${other.slice(0, -1)}7`)).toBe(false)
})

test('a signature is taken in either order of its bytes, and only for what was asked', () => {
  const { publicKey, privateKey } = client.genKeys()
  const amounts = { amount: '1500000000', fee: '10000000', nonce: '7', memo: 'é 1' }
  const data = { from: publicKey, to: other, ...amounts }
  const { field, scalar } = client.signPayment(data, privateKey).signature
  const halves = [field, scalar].map(number => BigInt(number).toString(16).padStart(64, '0'))
  const reversed = halves.map(half => bytesToHex(hexToBytes(half).reverse()))
  const payload: MinaPayload = {
    txType: 'payment',
    senderAddress: publicKey,
    receiverAddress: other,
    ...amounts,
    networkId: 1,
  }
  const unsigned = JSON.stringify(payload)
  const signed = combine(unsigned, [halves.join('')])
  expect(JSON.parse(signed)).toMatchObject({ signature: reversed.join(''), payment: amounts })
  expect(combine(unsigned, [reversed.join('')])).toBe(signed)

  const doubled = JSON.stringify({ ...payload, amount: '3000000000' })
  expect(() => combine(doubled, [halves.join('')])).toThrow('signed something else')
  expect(() => combine(unsigned, [halves.join('').slice(1)])).toThrow('Invalid raw signature input')
})

const own = 'own'
const part = (type: string, address: string, value: number, rest = {}) => ({
  type,
  account: { address },
  amount: { value: BigInt(value) },
  ...rest,
})
const foreign = { account: { address: own, metadata: { token_id: 'of somebody' } } }

test.each<[string, MinaRecord['transaction']['operations'], object]>([
  [
    'a first payment that arrives lacks what opens the account',
    [
      part('fee_payment', other, -10),
      part('payment_source_dec', other, -500),
      part('payment_receiver_inc', own, 500),
      part('account_creation_fee_via_payment', own, -100),
    ],
    {
      type: 'IN',
      value: 400n,
      senders: [other],
      recipients: [own],
      details: { accountCreationFee: '100' },
    },
  ],
  [
    'a failed payment costs its fee',
    [
      part('payment_source_dec', own, -500, { status: 'Failed' }),
      part('payment_receiver_inc', other, 500, { status: 'Failed' }),
      part('fee_payment', own, -10),
    ],
    { type: 'OUT', value: 0n, tx: expect.objectContaining({ fees: 10n, failed: true }) },
  ],
  [
    'of a contract’s changes, only the own coins count',
    [
      part('zkapp_fee_payer_dec', other, -10),
      part('zkapp_balance_update', other, 900),
      part('zkapp_balance_update', own, -300),
      part('zkapp_balance_update', own, 7000, foreign),
    ],
    { type: 'OUT', value: 300n, recipients: [other] },
  ],
  [
    'a call that brings more than it costs is income',
    [part('zkapp_fee_payer_dec', own, -10), part('zkapp_balance_update', own, 300)],
    { type: 'IN', value: 290n },
  ],
])('%s', (_name, operations, expected) => {
  const record = {
    transaction: { transaction_identifier: { hash: 'hash' }, operations },
    block_identifier: { index: 1, hash: 'block' },
  }
  expect(toChainOperations(record, own, new Date(0))).toMatchObject([expected])
})

test('nobody waits long for the node that tells only whether it is done already', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals())
  vi.stubGlobal('fetch', () => new Promise(() => undefined))
  const infra = { API_MINA_GRAPHQL_NODE: 'https://silent.test' }
  const context = { ...createCoinApiContext('mina'), config: async () => ({ infra }) as never }
  const asset = { type: 'native' }
  const intent = { type: 'unstake', sender: other, recipient: other, asset, amount: 0n } as const
  const checking = validateIntent(
    context,
    { ...intent, intentType: 'transaction', amountUse: 'none' },
    [{ value: 100n, asset }],
    { customFees: { value: 1n } },
  )
  await vi.advanceTimersByTimeAsync(5000)
  expect((await checking).errors).toEqual({})
})
