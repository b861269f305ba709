import { afterEach, expect, test, vi } from 'vitest'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { TOKEN_PROGRAM_ADDRESS } from '../node/program-ids.ts'
import { findAssociatedTokenAddress } from '../node/programs.ts'
import { answerNode, context, parsedAccount } from '../testing/answer-node.ts'
import { toChainOperations } from './chain-operations.ts'
import { listOperations } from './list-operations.ts'

afterEach(() => vi.unstubAllGlobals())

/** So old that the node has forgotten what they did. */
const list = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    signature: `${first - index}`,
    slot: first - index,
  }))

function serve(findPage: (before: number) => object[]) {
  const getSignaturesForAddress = vi.fn((_address: string, { before = 2500 }) =>
    findPage(Number(before)),
  )
  const getTransaction = vi.fn((signature: string) => (signature > '2400' ? { meta: null } : null))
  const getTokenAccountsByOwner = () => ({ value: [] })
  answerNode({}, { getSignaturesForAddress, getTransaction, getTokenAccountsByOwner })
  return { getSignaturesForAddress, getTransaction }
}

test('a long history is listed once, however many pages are read of it', async () => {
  const node = serve(before => list(before - 1, Math.min(1000, before)))
  const first = await listOperations(context, 'me', { minHeight: 300 })
  const second = await listOperations(context, 'me', { minHeight: 300, cursor: first.next ?? '' })
  expect([first.next, second.next]).toEqual(['2300', '2100'])
  expect(node.getSignaturesForAddress).toHaveBeenCalledTimes(3)
  expect(node.getTransaction).toHaveBeenCalledTimes(400)
})

test('a node that goes round in circles is not followed', async () => {
  serve(() => list(2500, 1000))
  await expect(listOperations(context, 'me', { minHeight: 0 })).rejects.toThrow('served twice')
})

test('what came to a token account that is closed by now is listed too', async () => {
  const [me, friend] = [2, 3].map(digit => `${'1'.repeat(31)}${digit}`) as [string, string]
  const mint = 'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGkZwyTDt1v'
  const account = await findAssociatedTokenAddress(me, mint, 'spl-token')
  const move = (payer: string, before: number, after: number, hasClosed = false) => {
    const holding = (amount: number) => ({
      accountIndex: 1,
      mint,
      // Old records do not name it.
      ...(payer === me && { owner: me }),
      programId: TOKEN_PROGRAM_ADDRESS,
      uiTokenAmount: { amount: String(amount) },
    })
    return {
      slot: 9,
      blockTime: 1,
      meta: {
        err: null,
        fee: 5,
        preBalances: [50, 0],
        postBalances: [45, 0],
        preTokenBalances: [holding(before)],
        postTokenBalances: hasClosed ? [] : [holding(after)],
      },
      transaction: {
        signatures: [payer],
        message: {
          accountKeys: [{ pubkey: payer }, { pubkey: account }],
          instructions: [{ program: 'stake', parsed: { type: 'initialize' } }],
        },
      },
    }
  }
  const transactions = { [me]: move(me, 70, 0, true), [friend]: move(friend, 0, 70) }
  const signaturesOf = { [me]: [me], [account]: [me, friend] }
  answerNode(
    {},
    {
      getSignaturesForAddress: (address: string) =>
        signaturesOf[address]?.map(signature => ({ signature, slot: 9 })),
      getTransaction: (signature: string) => transactions[signature],
      getTokenAccountsByOwner: () => ({ value: [] }),
    },
  )
  const items = await readAllPages(cursor =>
    listOperations(context, me, { minHeight: 0, ...(cursor && { cursor }) }),
  )
  const tokens = items.filter(({ asset }) => asset.assetReference === mint)
  expect(tokens.map(({ type, value }) => [type, value])).toEqual([
    ['OUT', 70n],
    ['IN', 70n],
  ])
})

test('nobody reads the histories of worthless gifts', async () => {
  const me = '11111111111111111111111111111112'
  const [listed, dropped, gift] = [
    'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v',
    'DezXAZ8z7PnrnRJjz3wXBoRgixCa6xjnB7YaB1pPB263',
    'So11111111111111111111111111111111111111112',
  ] as const
  const find = (mint: string) => findAssociatedTokenAddress(me, mint, 'spl-token')
  const accounts = await Promise.all(
    [listed, dropped, gift].map(async mint => ({
      pubkey: await find(mint),
      account: parsedAccount('spl-token', 'account', { mint }),
    })),
  )
  const getSignaturesForAddress = vi.fn(() => [])
  answerNode(
    {},
    {
      getSignaturesForAddress,
      getTokenAccountsByOwner: (_owner: string, { programId }: { programId: string }) => ({
        value: programId === TOKEN_PROGRAM_ADDRESS ? accounts : [],
      }),
    },
  )
  setCryptoAssetsStore({
    findTokenByAddressInCurrency: async (mint: string) => (mint === listed ? {} : undefined),
  } as never)
  // The account has had it.
  const knownAssets = [{ type: 'spl-token', assetReference: dropped }]
  await listOperations(context, me, { minHeight: 0, knownAssets })
  const asked = getSignaturesForAddress.mock.calls.map(([address]: unknown[]) => address)
  expect(asked).toEqual([me, await find(listed), await find(dropped)])
})

const parts = { source: 'part', destination: 'stake', stakeAuthority: 'me' }
const withdrawal = { stakeAccount: 'stake', destination: 'me', withdrawAuthority: 'me' }

test.each<[string, postBalances: number[], [type: string, info: object][], string]>([
  [
    'a stake opened in the newer way',
    [35, 60, 40],
    [['initializeChecked', { stakeAccount: 'stake', staker: 'me', withdrawer: 'me' }]],
    'FEES',
  ],
  [
    'a stake joined with another and taken back',
    [135, 0, 0],
    [
      ['merge', parts],
      ['withdraw', withdrawal],
    ],
    'WITHDRAW',
  ],
])('%s costs its fee only', async (_case, postBalances, instructions, expected) => {
  const transaction = {
    slot: 9,
    blockTime: 1,
    meta: { err: null, fee: 5, preBalances: [100, 0, 40], postBalances },
    transaction: {
      signatures: ['hash'],
      message: {
        accountKeys: ['me', 'stake', 'part'].map(pubkey => ({ pubkey })),
        instructions: instructions.map(([type, info]) => ({
          program: 'stake',
          parsed: { type, info: { ...info } },
        })),
      },
    },
  }
  const operations = await toChainOperations(transaction, 'me')
  expect(operations.map(({ type }) => type)).toEqual([...new Set([expected, 'FEES'])])
})
