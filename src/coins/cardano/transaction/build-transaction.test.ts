import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { checkTransaction, type Stake } from '#sandbox/families/cardano/chain-rules.ts'
import { protocolParams } from '#sandbox/families/cardano/indexer-service.ts'
import { cardanoKey } from '#sandbox/families/cardano/keys.ts'
import { readTransaction } from '#sandbox/families/cardano/read-transaction.ts'
import type { CardanoAccount, CardanoUtxo } from '../account.ts'
import { deriveCredential, getStakeCredential } from '../address/account-key.ts'
import { joinBaseAddress } from '../address/address-text.ts'
import { formatCardanoPath } from '../address/path.ts'
import { getAssetId } from '../tokens.ts'
import { type CardanoTransaction, createTransaction } from '../transaction.ts'
import { buildTransaction } from './build-transaction.ts'
import { addWitness } from './library.ts'

const accountKey = cardanoKey(splitDerivationPath("1852'/1815'/0'"))
const xpub = bytesToHex(accountKey.publicKey) + bytesToHex(accountKey.chainCode)
const stake = getStakeCredential(xpub, 0)
const credentialAt = (chain: number, index: number) => ({
  ...deriveCredential(xpub, { account: 0, chain, index }),
  isUsed: chain === 0,
})
const external = [0, 1, 2].map(index => credentialAt(0, index))
const recipient = 'addr1vx2fxv2umyhttkxyxp8x0dlpdt3k6cwng5pxj3jhsydzers66hrl8'

type Holding = { amount: number; tokens: [name: number, amount: number][] }

function makeAccount(holdings: Holding[]): CardanoAccount {
  const utxos = holdings.map(({ amount, tokens }, index): CardanoUtxo => {
    const paymentCredential = external[index % 3] as (typeof external)[number]
    return {
      hash: index.toString(16).padStart(64, '0'),
      index: 0,
      address: joinBaseAddress(1, paymentCredential.key, stake.key),
      amount: new BigNumber(amount),
      tokens: tokens.map(([name, count]) => ({
        policyId: String(name % 3).repeat(56),
        assetName: name.toString(16).padStart(8, '0'),
        amount: new BigNumber(count),
      })),
      paymentCredential,
    }
  })
  const resources = {
    externalCredentials: external,
    internalCredentials: [credentialAt(1, 0)],
    utxos,
    protocolParams,
  }
  const currency = getCryptoCurrencyById('cardano')
  return { xpub, index: 0, currency, cardanoResources: resources } as unknown as CardanoAccount
}

/** Throws what the chain would refuse. */
function buildForChain(
  account: CardanoAccount,
  patch: Partial<CardanoTransaction>,
  stakes = new Map<string, Stake>(),
) {
  const transaction = { ...createTransaction(), recipient, protocolParams, ...patch }
  const built = buildTransaction(account, transaction)
  for (const path of built.getRequiredWitnesses().values()) {
    if (!path) throw new Error('a key without a path')
    const key = cardanoKey(splitDerivationPath(formatCardanoPath(path)))
    const signature = key.sign(built.getTransactionHash())
    addWitness(built, key.publicKey, bytesToHex(signature))
  }
  const read = readTransaction(hexToBytes(built.buildTransaction().payload))
  const coins = read.inputs.map(({ txId, index }) => {
    const utxo = account.cardanoResources?.utxos.find(({ hash }) => hash === txId)
    if (!utxo) throw new Error('an input that the account does not have')
    const tokens = utxo.tokens.map(
      token => [getAssetId(token), BigInt(token.amount.toFixed())] as const,
    )
    const amount = BigInt(utxo.amount.toFixed())
    return { txId, index, address: utxo.address, amount, tokens: new Map(tokens) }
  })
  checkTransaction(read, coins, stakes, [])
  return read
}

const ada = (amount: number) => Math.round(amount * 1e6)

test('whatever the account holds, the chain takes what is built', () => {
  const tokens = fc.uniqueArray(fc.tuple(fc.nat(8), fc.integer({ min: 1, max: 1e9 })), {
    maxLength: 4,
    selector: ([name]) => name,
  })
  const holding = fc.record({ amount: fc.integer({ min: ada(1.6), max: ada(80) }), tokens })
  let count = 0
  fc.assert(
    fc.property(
      fc.array(holding, { minLength: 1, maxLength: 8 }),
      fc.integer({ min: ada(1), max: ada(200) }),
      fc.boolean(),
      (holdings, amount, useAllAmount) => {
        const account = makeAccount(holdings)
        try {
          buildForChain(account, { amount: new BigNumber(amount), useAllAmount, memo: 'hi' })
          count++
        } catch (error) {
          const all = holdings.reduce((sum, one) => sum + one.amount, 0)
          expect((error as Error).name).toMatch(/^Cardano(NotEnoughFunds|MinAmountError)$/)
          // Two outputs with tokens need no more than this beside them.
          if (!useAllAmount) expect(all - amount).toBeLessThan(ada(3))
        }
      },
    ),
    { numRuns: 150 },
  )
  expect(count).toBeGreaterThan(50)
})

const many = (count: number, amount: number, tokens: Holding['tokens'] = []): Holding[] =>
  Array.from({ length: count }, () => ({ amount, tokens }))

test('everything leaves 700 tokens behind, in two outputs that the chain takes', () => {
  const tokens = Array.from({ length: 700 }, (_, name) => [name, 1e9] as [number, number])
  const holdings = [{ amount: ada(60), tokens }, ...many(100, ada(2))]
  const { outputs, fee } = buildForChain(makeAccount(holdings), { useAllAmount: true })
  const [first, second, paid] = outputs
  expect([outputs.length, (first?.tokens.size ?? 0) + (second?.tokens.size ?? 0)]).toEqual([3, 700])
  const kept = (first?.amount ?? 0n) + (second?.amount ?? 0n)
  expect(paid?.amount).toBe(BigInt(ada(260)) - fee - kept)
})

test.each<[string, Holding[], Partial<CardanoTransaction>, string]>([
  ['more pieces than fit', many(600, ada(2)), { useAllAmount: true }, 'CardanoTransactionTooLarge'],
  [
    'a part of too many',
    many(600, ada(2)),
    { amount: new BigNumber(ada(1100)) },
    'CardanoTransactionTooLarge',
  ],
  [
    'a memo of 66 bytes',
    many(1, ada(9)),
    { memo: '\u20ac'.repeat(22) },
    'CardanoMemoExceededSizeError',
  ],
  ['nothing to pay with', [], { amount: new BigNumber(ada(2)) }, 'CardanoNotEnoughFunds'],
  [
    'no rules of the chain',
    many(1, ada(9)),
    { protocolParams: undefined },
    'CardanoInvalidProtoParams',
  ],
  ['more of a token than there can be', many(1, ada(9), [[1, 1e22]]), {}, 'UntrueChainData'],
  [
    'rules by which no token fits anywhere',
    many(1, ada(9), [[1, 5]]),
    { protocolParams: { ...protocolParams, maxValueSize: 0 } },
    'CardanoInvalidProtoParams',
  ],
])('%s', (_case, holdings, patch, error) => {
  expect(() => buildForChain(makeAccount(holdings), patch)).toThrow(error)
})

test('what is too little to come back is a part of the fee', () => {
  const { fee, outputs } = buildForChain(makeAccount(many(1, ada(10))), {
    amount: new BigNumber(ada(9)),
  })
  expect([fee, outputs.length]).toEqual([1_000_000n, 1])
})
