import { hexToBytes } from '@noble/hashes/utils.js'
import { firstValueFrom, lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getAccountCurrency, getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { network } from '#core/network/network.ts'
import { type AppRequest, resolveAppRequest } from '#device/connect-app/app-request.ts'
import { connectAppWithDmk } from '#device/connect-app/connect-app.ts'
import { getSigned, openTestWallet } from '#sandbox/test-wallet.ts'
import { PATIENCE } from '#tests/patience.ts'
import { requestSwapPayload, type SignedSwap } from '../swap-service/swap-client.ts'
import { resolveSwapTransactionStatus } from '../swap-service/swap-status.ts'
import { type CompleteExchangeInput, completeExchange } from './complete-exchange.ts'
import { createExchangeTransaction } from './exchange-transaction.ts'
import { startExchangeTask } from './start-exchange.ts'
import { addToSwapHistory, getMagnitudeAwareRate } from './swap-history-entry.ts'

const usb = { deviceId: '', modelId: 'pelloC', wired: true } as const

type Wallet = Awaited<ReturnType<typeof openTestWallet>>
let wallet: Wallet

beforeEach(async () => {
  wallet = await openTestWallet('ripple')
})
afterEach(async () => {
  vi.useRealTimers()
  await wallet.sandbox.stop()
})

async function findAccount(currencyId: string): Promise<Account> {
  const accounts = await wallet.scan(getCryptoCurrencyById(currencyId))
  const account = accounts.find(({ balance }) => balance.gt(0))
  if (!account) throw new Error(`The sandbox gives the device no ${currencyId}`)
  return account
}

function openExchangeApp(wish: Pick<AppRequest, 'account' | 'dependencies'>) {
  const request = resolveAppRequest({ appName: 'Exchange', ...wish })
  return lastValueFrom(connectAppWithDmk()({ deviceId: '', request }))
}

/** The id of the exchange that the device begins. */
async function startExchange(exchangeType: number, accounts: Account[]): Promise<string> {
  await openExchangeApp({ dependencies: accounts.map(({ currency }) => ({ currency })) })
  const started = await firstValueFrom(startExchangeTask({ device: usb, exchangeType }))
  return started.startExchangeResult.nonce
}

async function requestSwap(
  fromAccount: Account,
  toAccount: Account,
  amountFrom: string,
  to = toAccount.currency.id,
) {
  const deviceTransactionId = await startExchange(0, [fromAccount, toAccount])
  const amount = new BigNumber(amountFrom).shiftedBy(getAccountUnit(fromAccount).magnitude)
  const offer = await requestSwapPayload({
    provider: 'changelly',
    deviceTransactionId,
    amountFrom,
    from: fromAccount.currency.id,
    to,
    address: toAccount.freshAddress,
    refundAddress: fromAccount.freshAddress,
    amountFromInSmallestDenomination: amount.toFixed(),
  })
  return { offer, amount }
}

async function describeSwap(
  fromAccount: Account,
  toParentAccount: Account,
  { offer, amount }: { offer: SignedSwap; amount: BigNumber },
  toAccount: AccountLike = toParentAccount,
): Promise<CompleteExchangeInput> {
  const { currency } = fromAccount
  const { payinAddress: recipient, payinExtraId, binaryPayload, signature } = offer
  const payment = { recipient, amount, currency, payinExtraId }
  return {
    deviceId: '',
    deviceModelId: 'pelloC',
    provider: 'changelly',
    exchangeType: 0,
    binaryPayload,
    signature,
    exchange: {
      fromAccount,
      fromCurrency: currency,
      toAccount,
      toParentAccount,
      toCurrency: getAccountCurrency(toAccount),
    },
    transaction: await createExchangeTransaction(payment, fromAccount, undefined),
  }
}

/** What the device shows when it asks, and the answer of its user. */
async function answerDevice(answer: 'approve' | 'refuse'): Promise<string[]> {
  const { question } = await vi.waitUntil(
    () => {
      const screen = wallet.sandbox.device.screen()
      return screen.question && screen
    },
    { timeout: PATIENCE },
  )
  wallet.sandbox.device[answer]()
  return question ? [question.title, ...(question.lines ?? [])] : []
}

test.each([
  ['ripple', 'bitcoin', '100'],
  ['bitcoin', 'ethereum', '0.1'],
  ['ethereum', 'ripple', '0.05'],
  ['ripple', 'ethereum/erc20/usd__coin', '100'],
])(
  '%s becomes %s',
  async (fromId, toId, amountFrom) => {
    const [chainId = ''] = toId.split('/')
    const [from, to] = [await findAccount(fromId), await findAccount(chainId)]
    const findReceiver = (account: Account) =>
      account.subAccounts?.find(({ token }) => token.id === toId) ?? account
    const receiver = findReceiver(to)
    const requested = await requestSwap(from, to, amountFrom, toId)
    const input = await describeSwap(from, to, requested, receiver)
    const { exchange } = input
    const bridge = await getAccountBridge(from)

    wallet.sandbox.device.configure({ answers: 'buttons' })
    const completion = lastValueFrom(completeExchange(input))
    const [title, sent, received, , provider] = await answerDevice('approve')
    expect([title, sent, provider]).toEqual([
      'Swap',
      `Send ${amountFrom} ${from.currency.ticker}`,
      'Through Changelly',
    ])
    const completed = await completion
    if (completed.type !== 'complete-exchange-result') throw completed
    const transaction = completed.completeExchangeResult
    // As the dialog does: the Exchange app is still open, and answers as the app that signs.
    await openExchangeApp({ account: from })
    const signing = getSigned(bridge.signOperation({ account: from, transaction, deviceId: '' }))
    await answerDevice('approve')
    const operation = await bridge.broadcast({ account: from, signedOperation: await signing })

    const { swapId } = requested.offer
    const rate = getMagnitudeAwareRate(2, from.currency, getAccountCurrency(receiver))
    const swap = { result: { operation, swapId }, exchange, transaction, provider: 'changelly' }
    const [mainId, update] = addToSwapHistory({ ...swap, magnitudeAwareRate: rate })
    expect(mainId).toBe(from.id)
    const paid = update?.(from) ?? from
    const ask = (account: Account) =>
      resolveSwapTransactionStatus({ swapId }, { accounts: [account, to] })
    expect(await ask(paid)).toMatchObject({ sendStatus: 'pending' })

    // The chains of the sandbox confirm what has waited for a while.
    passMinute()
    const confirmed = (await wallet.restore(await syncAccount(paid))) as Account
    const details = await ask(confirmed)
    expect(details).toMatchObject({ status: 'finished', sendStatus: 'finished', swapId })
    passMinute()
    const gain = findReceiver(await syncAccount(to)).balance.minus(receiver.balance)
    expect(details).toMatchObject({ finalAmount: gain.toFixed(), receiveStatus: 'finished' })
    const { magnitude, code } = getAccountUnit(receiver)
    expect(received).toBe(`Get ${gain.shiftedBy(-magnitude).toFixed()} ${code}`)
  },
  30_000,
)

test.each([
  [1, 'sell', ['Sell', 'Send 50 XRP', /^Get [\d.]+ EUR$/, 'For user@example.com']],
  [2, 'fund', ['Fund an account', 'Send 50 XRP', 'Account Savings']],
] as const)('exchange type %i: the device says what it is', async (exchangeType, path, lines) => {
  const fromAccount = await findAccount('ripple')
  const { data } = await network({
    method: 'POST',
    url: getEnv('SWAP_API_BASE').replace('v5', path),
    data: {
      provider: 'moonpay',
      from: 'ripple',
      amountFromInSmallestDenomination: '50000000',
      deviceTransactionId: await startExchange(exchangeType, [fromAccount]),
    },
  })
  const { currency } = fromAccount
  const { payinAddress: recipient, payinExtraId } = data
  const payment = { recipient, amount: '50000000', currency, payinExtraId }
  wallet.sandbox.device.configure({ answers: 'buttons' })
  const completion = lastValueFrom(
    completeExchange({
      deviceId: '',
      deviceModelId: 'pelloC',
      provider: 'moonpay',
      exchangeType,
      binaryPayload: hexToBytes(data.binaryPayload),
      signature: hexToBytes(data.signature),
      exchange: { fromAccount, fromCurrency: currency },
      transaction: await createExchangeTransaction(payment, fromAccount, undefined),
    }),
  )
  const shown = await answerDevice('approve')
  for (const [index, line] of lines.entries()) expect(shown[index]).toMatch(line)
  const isTagged = { type: 'complete-exchange-result', completeExchangeResult: { recipient } }
  expect(await completion).toMatchObject(isTagged)
})

let minutes = 0

/** The chains outlive a test, and their time never goes back. */
function passMinute(): void {
  vi.useRealTimers()
  minutes += 1
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 })
}

test('the device refuses what the provider or the user did not agree to', async () => {
  const [from, to] = [await findAccount('ripple'), await findAccount('bitcoin')]
  const complete = async (change: (input: CompleteExchangeInput) => unknown, receiver = to) => {
    const requested = await requestSwap(from, receiver, '100')
    const input = await describeSwap(from, to, requested)
    await change(input)
    return lastValueFrom(completeExchange(input))
  }
  const refusal = (step: string, title: string) => ({
    type: 'complete-exchange-error',
    error: { name: 'CompleteExchangeError', step, title },
  })
  const { device } = wallet.sandbox

  const forged = await complete(({ signature }) => signature.reverse())
  expect(forged).toMatchObject(refusal('CHECK_TRANSACTION_SIGNATURE', 'signVerificationFail'))
  const stranger = { ...to, freshAddress: 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4' }
  const diverted = await complete(() => {}, stranger)
  expect(diverted).toMatchObject(refusal('CHECK_PAYOUT_ADDRESS', 'invalidAddress'))
  const late = await complete(() =>
    firstValueFrom(startExchangeTask({ device: usb, exchangeType: 0 })),
  )
  expect(late).toMatchObject(refusal('PROCESS_TRANSACTION', 'wrongTransactionId'))

  const other = 'rPT1Sjq2YGrBMTttX4GZHjKu9dyfzbpAYe'
  const swapped = await complete(({ transaction }) =>
    Object.assign(transaction, { recipient: other }),
  )
  if (swapped.type !== 'complete-exchange-result') throw swapped
  const payment = { account: from, transaction: swapped.completeExchangeResult, deviceId: '' }
  const bridge = await getAccountBridge(from)
  await expect(getSigned(bridge.signOperation(payment))).rejects.toThrow('6e17')

  device.configure({ answers: 'buttons' })
  const refused = complete(() => {})
  await answerDevice('refuse')
  expect(await refused).toMatchObject({ error: { name: 'UserRefusedOnDevice' } })
  const lost = complete(() => {})
  await vi.waitUntil(() => device.screen().question)
  device.unplug()
  expect(await lost).toMatchObject({ error: { name: 'DisconnectedDeviceDuringOperation' } })
})

test('nothing is paid for a token that the receiving account has not accepted', async () => {
  const [from, to] = [await findAccount('ripple'), await findAccount('stellar')]
  const [accepted] = to.subAccounts ?? []
  if (!accepted) throw new Error('The sandbox gives the device no token on Stellar')
  // No provider of the sandbox pays out on Stellar. The user has hidden the token.
  const offer = await requestSwap(from, await findAccount('bitcoin'), '100')
  const complete = async (tokenIdentifier = accepted.token.tokenIdentifier) => {
    const receiver = { ...accepted, token: { ...accepted.token, tokenIdentifier } }
    const input = await describeSwap(from, { ...to, subAccounts: [] }, offer, receiver)
    return lastValueFrom(completeExchange(input))
  }
  expect(await complete('OTHER')).toMatchObject({ error: { name: 'TokenNotAcceptedYet' } })
  expect(await complete()).toMatchObject({ error: { step: 'CHECK_PAYOUT_ADDRESS' } })
})

async function syncAccount(account: Account): Promise<Account> {
  const bridge = await getAccountBridge(account)
  return (await lastValueFrom(bridge.sync(account, { paginationConfig: {} })))(account)
}
