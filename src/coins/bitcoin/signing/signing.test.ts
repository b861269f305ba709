import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { Transaction } from '@scure/btc-signer'
import { from, lastValueFrom, map, type Observable, toArray } from 'rxjs'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { decorateAccountBridge } from '#core/bridges/bridge-decoration.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import { openApp } from '#sandbox/device/opened-app.ts'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { type Chain, createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { buildAccountTx } from '../bridge/build-account-transaction.ts'
import { prepareTransaction } from '../bridge/prepare-transaction.ts'
import { getTransactionStatus } from '../bridge/transaction-status.ts'
import type { BuiltOutput } from '../build/built-transaction.ts'
import { createBitcoinSigner } from '../device-app/signer-context.ts'
import { getAccountShape } from '../engine/account-shape.ts'
import { createWalletAccount, makeWalletParams } from '../engine/wallet-account.ts'
import { bitcoinFamily } from '../family.ts'
import { bitcoinSetup } from '../setup.ts'
import { serveTestExplorer } from '../testing/test-explorer.ts'
import { type BitcoinTransaction, createTransaction } from '../transaction.ts'
import { makePaymentArguments } from './payment-arguments.ts'
import { reviewPsbt } from './review-psbt.ts'
import { bitcoinMessageSigner } from './sign-message.ts'
import type { BitcoinSignerContext } from './sign-on-device.ts'
import { createSignOperation } from './sign-operation.ts'
import { createSignRawOperation } from './sign-raw-operation.ts'

const currency = getCryptoCurrencyById('bitcoin')
const { broadcast } = decorateAccountBridge(bitcoinSetup.accountBridge as FamilyBridge)
const outside = getFaucetAddress(getChainRules('bitcoin'))

let chain: Chain
const controls = serveTestExplorer(() => chain)
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
})

async function syncAccount(derivationMode: string): Promise<BitcoinAccount> {
  const accountPath = getAccountPath(currency, derivationMode, 0).split('/').slice(0, 3).join('/')
  const xpub = secp256k1Key(splitDerivationPath(accountPath)).node.publicExtendedKey
  const place = { index: 0, address: '', derivationPath: '' }
  const info = { ...place, currency, derivationMode, rest: { xpub } }
  const shape = await lastValueFrom(from(getAccountShape(info, { paginationConfig: {} })))
  return { ...makeTestAccount(xpub, { currency, derivationMode }), ...shape }
}

/** Two coins, on one address each. */
async function fundAccount(derivationMode: string): Promise<BitcoinAccount> {
  for (const amount of [60_000n, 40_000n]) {
    const { freshAddress: address } = await syncAccount(derivationMode)
    chain.pay([{ address, amount }])
    chain.mine()
  }
  return syncAccount(derivationMode)
}

async function openSigner(app: string): Promise<BitcoinSignerContext> {
  const { transport } = await openApp(apps, app)
  return (_deviceId, job) => job(createBitcoinSigner(transport, currency))
}

const payment = (fields: Partial<BitcoinTransaction>): BitcoinTransaction => ({
  ...createTransaction(),
  recipient: outside,
  amount: new BigNumber(70_000),
  ...fields,
})

async function getSigned(events: Observable<SignOperationEvent>): Promise<SignedOperation> {
  const last = await lastValueFrom(events)
  if (last.type !== 'signed') throw new Error('not signed')
  return last.signedOperation
}

describe.each([
  ['Bitcoin', ''],
  ['Bitcoin', 'segwit'],
  ['Bitcoin', 'native_segwit'],
  ['Bitcoin', 'taproot'],
  ['Bitcoin@2.0.9', ''],
  ['Bitcoin@2.0.9', 'segwit'],
  ['Bitcoin@2.0.9', 'native_segwit'],
])('%s with an account of the mode "%s"', (app, derivationMode) => {
  test.each<[string, (account: BitcoinAccount) => Partial<BitcoinTransaction>]>([
    ['a payment with change', () => ({})],
    ['everything', () => ({ useAllAmount: true, amount: new BigNumber(0) })],
    ['a payment to itself', ({ freshAddress }) => ({ recipient: freshAddress })],
  ])('sends %s, and shows it as the next sync does', async (_what, choose) => {
    const account = await fundAccount(derivationMode)
    const transaction = await prepareTransaction(account, payment(choose(account)))
    const sign = createSignOperation(await openSigner(app))
    const reviewed = await getTransactionStatus(account, transaction)
    const signedOperation = await getSigned(sign({ account, transaction, deviceId: '', reviewed }))
    const operation = await broadcast({ account, signedOperation })
    chain.mine()
    const { operations } = await syncAccount(derivationMode)
    const { date: _date, blockHeight, blockHash, extra, transactionRaw, ...lasting } = operation
    const confirmed = operations.find(({ hash }) => hash === operation.hash)
    expect(confirmed).toMatchObject({ ...lasting, extra: { inputs: extra.inputs } })
  })
})

test('a payment from two coins tells how far it is', async () => {
  const account = await fundAccount('native_segwit')
  const transaction = await prepareTransaction(account, payment({}))
  const sign = createSignOperation(await openSigner('Bitcoin'))
  const types = sign({ account, transaction, deviceId: '' }).pipe(
    map(event => (event.type === 'device-streaming' ? event.progress : event.type)),
    toArray(),
  )
  expect(await lastValueFrom(types)).toEqual([
    0.25,
    0.5,
    'device-signature-requested',
    'device-signature-granted',
    0.75,
    1,
    'signed',
  ])
})

test('signs nothing that is no longer what was reviewed', async () => {
  const account = await fundAccount('native_segwit')
  const transaction = await prepareTransaction(account, payment({ useAllAmount: true }))
  const reviewed = await getTransactionStatus(account, transaction)
  chain.pay([{ address: account.freshAddress, amount: 50_000n }])
  chain.mine()
  const latest = await syncAccount('native_segwit')
  const sign = createSignOperation(await openSigner('Bitcoin'))
  const signing = getSigned(sign({ account: latest, transaction, deviceId: '', reviewed }))
  await expect(signing).rejects.toThrow('ReviewedPaymentChanged')
})

test('nothing is broadcast whose coins are gone or unknown', async () => {
  const account = await fundAccount('native_segwit')
  const sign = createSignOperation(await openSigner('Bitcoin'))
  const signPayment = async (amount: number) => {
    const transaction = await prepareTransaction(
      account,
      payment({ amount: new BigNumber(amount) }),
    )
    return getSigned(sign({ account, transaction, deviceId: '' }))
  }
  const [first, second] = [await signPayment(10_000), await signPayment(20_000)]
  await broadcast({ account, signedOperation: first })
  chain.mine()
  const late = await broadcast({ account, signedOperation: second }).catch(toError)
  expect(late).toMatchObject({ name: 'InvalidTransactionError', message: 'utxos already spent' })
  expect(bitcoinFamily.explainSendError?.(late as Error)).toMatchObject({ name: 'UsedNonceError' })
  chain = createChain(getChainRules('bitcoin'))
  const lost = broadcast({ account, signedOperation: second })
  await expect(lost).rejects.toMatchObject({
    name: 'InvalidTransactionError',
    message: 'tx not found',
  })
  controls.interrupt = () => new Response('', { status: 503 })
  const unanswered = broadcast({ account, signedOperation: second })
  await expect(unanswered).rejects.toMatchObject({ name: 'MaybeSent' })
})

test('a payment whose answer is lost counts as sent, and is not sent twice', async () => {
  const account = await fundAccount('native_segwit')
  const sign = createSignOperation(await openSigner('Bitcoin'))
  const transaction = await prepareTransaction(account, payment({}))
  const signedOperation = await getSigned(sign({ account, transaction, deviceId: '' }))
  controls.interrupt = path => {
    if (path !== '/transactions') return undefined
    chain.broadcast(signedOperation.signature)
    return new Response('', { status: 502 })
  }
  const { hash } = await broadcast({ account, signedOperation })
  expect(chain.listWaiting().map(({ id }) => id)).toEqual([hash])
  controls.interrupt = undefined
  chain.mine()
  expect((await broadcast({ account, signedOperation })).hash).toBe(hash)
})

test('a coin that is worth more than the explorer says never reaches the device', async () => {
  const account = await fundAccount('native_segwit')
  const built = await buildAccountTx(account, await prepareTransaction(account, payment({})))
  const inputs = built.inputs.map(input => ({ ...input, value: input.value.minus(1_000) }))
  expect(() => makePaymentArguments(account, { ...built, inputs })).toThrow('another value')
})

describe('a PSBT of an embedded app', () => {
  async function preparePsbt() {
    const account = await fundAccount('native_segwit')
    const [coin] = account.bitcoinResources?.utxos ?? []
    if (!coin) throw new Error('no coin')
    const transaction = new Transaction()
    const nonWitnessUtxo = hexToBytes(chain.findEntry(coin.hash)?.transaction.toHex() ?? '')
    transaction.addInput({ txid: coin.hash, index: coin.outputIndex, nonWitnessUtxo })
    transaction.addOutputAddress(outside, 25_000n)
    transaction.addOutputAddress(account.freshAddress, 34_000n)
    const sign = createSignRawOperation(await openSigner('Bitcoin'))
    const signPsbt = (isBroadcast?: boolean) => {
      const text = base64.encode(transaction.toPSBT())
      return getSigned(sign({ account, transaction: text, deviceId: '', broadcast: isBroadcast }))
    }
    return { account, coin, transaction, signPsbt }
  }

  test('is signed and can be broadcast, and its coins are taken', async () => {
    const { account, coin, signPsbt } = await preparePsbt()
    const signedOperation = await signPsbt(true)
    const { hash, value, fee, extra } = await broadcast({ account, signedOperation })
    expect(chain.findEntry(hash)).toBeDefined()
    expect([value.toNumber(), fee.toNumber()]).toEqual([26_000, 1_000])
    expect(extra).toMatchObject({ psbt: true, inputRefs: [{ hash: coin.hash }] })
  })

  test('shows what leaves the account, also to its own key where no sync looks', async () => {
    const { account, transaction } = await preparePsbt()
    const { xpub } = getBitcoinWalletAccount(account)
    const codec = cryptoFactory(xpub.currencyId)
    const review = async (index: number) => {
      const copy = transaction.clone()
      const address = await codec.getAddress(xpub.derivationMode, xpub.xpub, 1, index)
      copy.addOutputAddress(address, 500n)
      const text = base64.encode(copy.toPSBT())
      const { payments, spent, fee, warnings } = reviewPsbt({ account, transaction: text })
      return { paid: payments.map(({ amount }) => Number(amount)), spent, fee, warnings }
    }
    // 20 unused addresses end an account: the last that counts has the number 19.
    const fee = new BigNumber(500)
    expect(await review(19)).toMatchObject({ paid: [25_000], spent: new BigNumber(25_500), fee })
    expect(await review(20)).toMatchObject({ paid: [25_000, 500], spent: new BigNumber(26_000) })

    transaction.updateInput(0, { sighashType: 0x83 }, true)
    const { warnings = [] } = await review(19)
    expect(warnings.map(({ name }) => name)).toEqual(['OthersMayChangeOutputs'])
  })

  test('goes back unfinished when others still have to sign', async () => {
    const { transaction, signPsbt } = await preparePsbt()
    const witnessUtxo = { script: hexToBytes(`0014${'44'.repeat(20)}`), amount: 500n }
    transaction.addInput({ txid: '33'.repeat(32), index: 0, witnessUtxo })
    const { operation, signature, rawData } = await signPsbt()
    expect(rawData).toEqual({ psbtSigned: signature })
    const { partialSig } = Transaction.fromPSBT(base64.decode(signature)).getInput(0)
    expect(partialSig).toHaveLength(1)
    expect([operation.value.toNumber(), operation.fee.toNumber()]).toEqual([26_000, 1_500])
  })

  test('has no fee when it does not tell what others pay', async () => {
    const { account, transaction } = await preparePsbt()
    transaction.addInput({ txid: '33'.repeat(32), index: 0 })
    const { transport } = await openApp(apps, 'Bitcoin')
    const signPsbtBuffer = async (psbt: Uint8Array) => ({ psbt })
    const app = { ...createBitcoinSigner(transport, currency), signPsbtBuffer }
    const sign = createSignRawOperation((_deviceId, job) => job(app))
    const text = bytesToHex(transaction.toPSBT())
    const { operation } = await getSigned(sign({ account, transaction: text, deviceId: '' }))
    expect([operation.value.toNumber(), operation.fee.toNumber()]).toEqual([26_000, 0])
  })
})

function makeArgumentsFor(currencyId: string, outputs: BuiltOutput[] = []) {
  const coin = getCryptoCurrencyById(currencyId)
  const walletAccount = createWalletAccount(makeWalletParams(coin, '', 0), '')
  const account = {
    ...makeTestAccount('', { currency: coin }),
    bitcoinResources: { utxos: [], walletAccount },
  }
  const changeAddress = { address: '', account: 1, index: 0 }
  const fee = new BigNumber(0)
  const built = { inputs: [], outputs, associatedDerivations: [], changeAddress, fee }
  return makePaymentArguments(account, built)
}

test('the device gets all digits of a large change', () => {
  const value = new BigNumber('12345678901234567')
  const change = { script: new Uint8Array(), value, address: '', isChange: true }
  const { outputScriptHex } = makeArgumentsFor('dogecoin', [change])
  expect(outputScriptHex).toBe('01' + '874b6b5d54dc2b00' + '00')
})

test('a Komodo payment names a time in the past, and no last block', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_700_000_777_900 })
  const { lockTime, expiryHeight } = makeArgumentsFor('komodo')
  vi.useRealTimers()
  expect({ lockTime, expiryHeight }).toEqual({
    lockTime: 1_700_000_000,
    expiryHeight: new Uint8Array(4),
  })
})

test.each(['Bitcoin', 'Bitcoin@2.0.9'])(
  '%s signs messages with the key of the address',
  async app => {
    const path = "84'/0'/0'/0/3"
    const publicKey = secp256k1.getPublicKey(secp256k1Key(splitDerivationPath(path)).privateKey)
    const account = makeTestAccount('', { currency, freshAddressPath: path })
    const { transport } = await openApp(apps, app)
    const message = 'Grüße'
    const { signature } = await bitcoinMessageSigner.signMessage(transport, account, { message })
    const [first = 0, ...numbers] = hexToBytes(signature)
    const text = utf8ToBytes(message)
    const signed = concatBytes(
      utf8ToBytes('\x18Bitcoin Signed Message:\n'),
      Uint8Array.of(text.length),
      text,
    )
    const recovered = secp256k1.recoverPublicKey(
      Uint8Array.of(first - 31, ...numbers),
      sha256(sha256(signed)),
      { prehash: false },
    )
    expect(bytesToHex(recovered)).toBe(bytesToHex(publicKey))
  },
)
