import { Address, beginCell, type Cell, comment, contractAddress } from '@ton/core'
import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { parseTonPath } from './derivation-path.ts'
import { decodeTonComment } from './history/comment.ts'
import { fetchAllTonTransactions } from './history/fetch-history.ts'
import { toChainOperations } from './history/list-operations.ts'
import type { TonIntent } from './intent.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { getTonDeviceTransactionConfig } from './transaction/device-fields.ts'
import { validateIntent } from './transaction/validate-intent.ts'
import { openWallet } from './wallet-contract.ts'

const context = { config: async () => ({ node: 'http://node.test' }) } as unknown as CoinApiContext
afterEach(() => vi.unstubAllGlobals())

// The same account: as wallets show it, as contracts are shown, and raw.
const OWN = 'UQCxE6mUtQJKFnGfaROTKOt1lZbDiiX1kCixRv7Nw2Id_p0p'
const OWN_AS_CONTRACT = 'EQCxE6mUtQJKFnGfaROTKOt1lZbDiiX1kCixRv7Nw2Id_sDs'
const OTHER = `0:${'1'.repeat(64)}`
const TEST_NETWORK = 'kQCxE6mUtQJKFnGfaROTKOt1lZbDiiX1kCixRv7Nw2Id_ntm'

const native = { type: 'native', name: 'TON' }
const jetton = { type: 'jetton', assetReference: OWN_AS_CONTRACT }
const text = (value: string, isEncrypted = false): TonIntent['memo'] => {
  return { type: 'comment', isEncrypted, text: value }
}

test.each<[string, Partial<TonIntent>, coins: bigint, Record<string, string>]>([
  ['a payment', {}, 10n ** 9n, {}],
  ['no recipient', { recipient: '' }, 10n ** 9n, { recipient: 'RecipientRequired' }],
  ['no address', { recipient: 'EQnobody' }, 10n ** 9n, { recipient: 'InvalidAddress' }],
  ['the test network', { recipient: TEST_NETWORK }, 10n ** 9n, { recipient: 'InvalidAddress' }],
  [
    'itself in another form',
    { recipient: OWN_AS_CONTRACT },
    10n ** 9n,
    { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' },
  ],
  ['nothing', { amount: 0n }, 10n ** 9n, { amount: 'AmountRequired' }],
  ['all without its fee', { amount: 10n ** 9n }, 10n ** 9n, { amount: 'NotEnoughBalance' }],
  ['a poor account', {}, 19_900_000n, { amount: 'TonBalanceBelowSendMinimum' }],
  ['jettons', { asset: jetton, amount: 70n }, 10n ** 9n, {}],
  ['too many jettons', { asset: jetton, amount: 71n }, 10n ** 9n, { amount: 'NotEnoughBalance' }],
  [
    'jettons without coins',
    { asset: jetton, amount: 71n },
    109_999_999n,
    { amount: 'TonParentBalanceBelowJettonFee' },
  ],
  ['120 characters', { memo: text('~'.repeat(120)) }, 10n ** 9n, {}],
  [
    '121 characters',
    { memo: text('~'.repeat(121)) },
    10n ** 9n,
    { transaction: 'TonCommentInvalid' },
  ],
  ['an accent', { memo: text('é') }, 10n ** 9n, { transaction: 'TonCommentInvalid' }],
  ['an encrypted comment', { memo: text('é', true) }, 10n ** 9n, {}],
])('%s', async (_case, changes, coins, expected) => {
  const intent = {
    intentType: 'transaction',
    type: 'send',
    sender: OWN,
    recipient: OTHER,
    amount: 1000n,
    asset: native,
    memo: text(''),
    ...changes,
  } as TonIntent & Intent
  const balances = [
    { value: coins, asset: native },
    { value: 70n, asset: jetton },
  ]
  const customFees = { value: 5_000_000n }
  const { errors, warnings } = await validateIntent(context, intent, balances, { customFees })
  const names = Object.entries(errors).map(([field, { name }]) => [field, name])
  expect(Object.fromEntries(names)).toEqual(expected)
  expect(Object.keys(warnings)).toEqual(intent.asset === jetton ? ['amount'] : [])
})

const code = beginCell().storeUint(7, 8).endCell()
const usdt = Address.parse(`0:${'a'.repeat(64)}`)
const worthless = Address.parse(`0:${'b'.repeat(64)}`)
const ownAddress = Address.parse(OWN)

test.each<[string, statusBits: number, changes: { master?: Address; address?: Address }, string]>([
  ['of the jetton', 0, {}, 'TonJettonTransferWarning'],
  ['that keeps a status, as that of USDT', 4, {}, 'TonJettonTransferWarning'],
  ['of a dearer jetton', 0, { master: usdt }, 'UntrueChainData'],
  ['whose data are forged', 0, { address: usdt }, 'TonUnknownJettonWallet'],
])('a jetton wallet %s', async (_case, statusBits, changes, expected) => {
  const write = (balance: number) =>
    beginCell()
      .storeUint(0, statusBits)
      .storeCoins(balance)
      .storeAddress(ownAddress)
      .storeAddress(changes.master ?? worthless)
      .storeRef(code)
      .endCell()
  const { address = contractAddress(0, { code, data: write(0) }) } = changes
  const [code_boc, data_boc] = [code, write(70)].map(cell => cell.toBoc().toString('base64'))
  vi.stubGlobal('fetch', async () => Response.json({ accounts: [{ code_boc, data_boc }] }))

  const asset = { type: 'jetton', assetReference: worthless.toString() }
  const wallet = address.toRawString()
  const intent = {
    sender: OWN,
    recipient: OTHER,
    amount: 50n,
    asset,
    memo: text(''),
    data: { type: 'jetton', wallet },
  } as TonIntent
  const balances = [
    { value: 10n ** 9n, asset: native },
    { value: 70n, asset, details: { jettonWallet: wallet } },
  ]
  const { errors, warnings } = await validateIntent(context, intent, balances)
  expect((errors.amount ?? warnings.amount)?.name).toBe(expected)

  const twice = [...balances, { value: 1n, asset: jetton, details: { jettonWallet: wallet } }]
  const { errors: refused } = await validateIntent(context, intent, twice)
  expect(refused.amount?.name).toBe('UntrueChainData')
})

test.each([
  ['as much as the user has seen', 1000, true],
  ['a crumb more', 1004, true],
  ['much more', 2000, false],
  ['much less', 500, false],
])('everything is sent when that is %s', async (_case, balance, isSigned) => {
  const key = '11'.repeat(32)
  const last = { gen_utime: 1 }
  vi.stubGlobal('fetch', async () => Response.json({ balance, status: 'active', seqno: 3, last }))
  const sending = craftTransaction(
    context,
    {
      intentType: 'transaction',
      type: 'send',
      recipient: OTHER,
      asset: native,
      sender: openWallet(key).address.toString(),
      senderPublicKey: key,
      useAllAmount: true,
      amount: 990n,
    } as TonIntent,
    { customFees: { value: 10n } },
  )
  if (isSigned) await expect(sending).resolves.toHaveProperty('transaction')
  else await expect(sending).rejects.toThrow('ReviewedPaymentChanged')
})

test('comments are read from one cell or many; all else has none', () => {
  const long = 'Für die Miete '.repeat(20)
  const read = (cell: Cell) => decodeTonComment(cell.toBoc().toString('base64'))
  expect(read(comment(long))).toBe(long)
  const tail = beginCell().storeStringTail('one').storeBit(true).endCell()
  const odd = beginCell().storeUint(0, 32).storeStringTail('One by ').storeBit(true).storeRef(tail)
  expect(read(odd.storeRef(tail).endCell())).toBe('One by one')
  expect(decodeTonComment(btoa('\0\0\0\0bare'))).toBe('bare')
  expect(read(beginCell().storeUint(7, 32).storeStringTail('no text').endCell())).toBe('')
  expect(decodeTonComment('not a cell')).toBe('')
})

test.each([
  ["m/44'/607'/0'/0'/2147483647'/0'", [44, 607, 0, 0, 2147483647, 0]],
  ['', 'Path is empty'],
  ["44'/607'/0'", 'Path length is not right'],
  ["44'/607'/0'/0'/0/0'", 'Path entry is not hardened'],
  ["44'/607'/0'/0'/2147483648'/0'", 'Path entry is not right'],
])('the path %s', (path, expected) => {
  if (typeof expected === 'string') expect(() => parseTonPath(path)).toThrow(expected)
  else expect(parseTonPath(path)).toEqual(expected)
})

test('the history is read back to its start, and a gap in it is no history', async () => {
  const all = [5, 4, 3, 2, 1].map(lt => ({ hash: `h${lt}`, lt: String(lt) }))
  const serve = (findPage: (end: number) => object[]) =>
    vi.stubGlobal('fetch', async (url: string) => {
      const end = Number(new URL(url).searchParams.get('end_lt') ?? 9)
      return Response.json({ transactions: findPage(end), address_book: { [end]: {} } })
    })
  serve(end => all.filter(({ lt }) => Number(lt) <= end).slice(0, 3))
  const { transactions, names } = await fetchAllTonTransactions(context, OWN, 0)
  expect(transactions).toEqual(all)
  expect(Object.keys(names)).toEqual(['1', '3', '9'])

  serve(end => all.filter(({ lt }) => Number(lt) < end).slice(0, 3))
  const broken = fetchAllTonTransactions(context, OWN, 0)
  await expect(broken).rejects.toThrow('[ton] transaction hash does not match')
})

test('jettons that somebody pays itself leave and arrive', async () => {
  const transfer = {
    transaction_hash: '',
    transaction_now: 1,
    trace_id: 'trace',
    source: ownAddress.toRawString(),
    destination: ownAddress.toRawString(),
    jetton_master: usdt.toRawString(),
    amount: '5',
  }
  const begin = { hash: 'BBBB', now: 1, trace_id: 'trace', total_fees: '1', out_msgs: [] }
  const operations = await toChainOperations(OWN, [begin], [transfer], {})
  expect(operations.map(({ type }) => type)).toEqual(['OUT', 'IN', 'FEES'])
})

test('a payment of jettons waits until the transaction that began it can be read', async () => {
  const own = ownAddress.toRawString()
  const begin = {
    hash: 'BBBB',
    now: 1,
    trace_id: 'trace',
    total_fees: '1',
    in_msg: { hash: 'AAAA' },
    out_msgs: [{ hash: 'CCCC', source: own, destination: OTHER, value: '9', opcode: '0xf8a7ea5' }],
  }
  const rest = {
    ...begin,
    hash: 'DDDD',
    now: 2,
    in_msg: { hash: 'EEEE', source: OTHER, destination: own, value: '5' },
    out_msgs: [],
  }
  const transfer = {
    transaction_hash: 'FFFF',
    transaction_now: 1,
    trace_id: 'trace',
    source: own,
    destination: OTHER,
    jetton_master: usdt.toRawString(),
    amount: '5',
  }
  const read = async (...transactions: object[]) => {
    const operations = await toChainOperations(OWN, transactions, [transfer], {})
    return operations.map(({ type, tx }) => `${type} ${tx.hash}`)
  }
  expect(await read(rest, begin)).toEqual(['OUT 000000', 'IN 104104', 'FEES 000000'])
  expect(await read(rest, { ...begin, out_msgs: null })).toEqual(['IN 104104'])
  // The list of transactions is late.
  expect(await read()).toEqual([])
  const arrival = {
    ...transfer,
    source: OTHER,
    destination: own,
    transaction_now: Date.now() / 1000,
  }
  const arrived = await toChainOperations(OWN, [], [arrival], {})
  expect(arrived).toMatchObject([{ type: 'IN', isUnfinished: true }])
})

test('what the device shows depends on what is sent', async () => {
  const account = makeTestAccount(OWN, { currency: getCryptoCurrencyById('ton') })
  const token = makeTestTokenAccount(account)
  const status = { amount: new BigNumber(5), estimatedFees: new BigNumber(1) }
  const read = async (holder: typeof account | typeof token, transaction: object) => {
    const fields = await getTonDeviceTransactionConfig({
      account: holder,
      parentAccount: account,
      transaction: { recipient: OTHER, ...transaction },
      status: { ...status, totalSpent: status.amount, errors: {}, warnings: {} },
    })
    return fields.map(field => ('value' in field ? `${field.label}: ${field.value}` : field.label))
  }
  const secret = { isEncrypted: true, text: 'x' }
  expect(await read(account, { comment: secret })).toEqual(['To', 'Amount', 'Fee'])
  const all = ['To', 'Amount: ALL YOUR TONs', 'Fee', 'Comment: x']
  expect(await read(account, { useAllAmount: true, comment: { text: 'x' } })).toEqual(all)
  const jettons = [/^To$/, /^Jetton amount$/, /^Amount: 0.1\sTON$/].map(part =>
    expect.stringMatching(part),
  )
  expect(await read(token, {})).toEqual(jettons)
})
