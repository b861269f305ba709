import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setEnv } from '#core/env/env.ts'
import { NotEnoughBalance, NotEnoughGas } from '#core/errors/coin-errors.ts'
import { listKnownAccounts } from '../known-accounts.ts'
import { NewTransactionResponse } from '../trade-messages/trade-messages.ts'
import { completeSwapWithRetries, type SwapContext, type SwapToComplete } from './complete-swap.ts'
import { CompleteExchangeError } from './exchange-errors.ts'
import { getExchangeParamsForSwap } from './exchange-params.ts'
import { addToSwapHistory, toSwapHistoryEntry } from './swap-history-entry.ts'

const sent: { path: string; body: Record<string, unknown> }[] = []
beforeEach(() => {
  sent.length = 0
  setEnv('SWAP_API_BASE', 'https://swap.test/v5')
  vi.stubGlobal('fetch', async (url: string | URL | Request, options?: RequestInit) => {
    const request = new Request(url, options)
    sent.push({ path: new URL(request.url).pathname, body: await request.json() })
    return Response.json({})
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  setEnv('DISABLE_TRANSACTION_BROADCAST', false)
})

const [fromAccount, toAccount] = [makeTestAccount('0xfrom'), makeTestAccount('0xto')]
const { currency } = fromAccount
const swap: SwapToComplete = {
  provider: 'changelly',
  swapId: 'id',
  signature: new Uint8Array(),
  rateType: 'float',
  exchange: { fromAccount, fromCurrency: currency, toAccount, toCurrency: currency },
  transaction: { family: 'evm', amount: new BigNumber(5), recipient: '0xpay' },
  binaryPayload: NewTransactionResponse.encode({ refundAddress: '0xfrom', payoutAddress: '0xto' }),
  isEmbedded: true,
}
const badSignature = new CompleteExchangeError(
  ...(['CHECK_TRANSACTION_SIGNATURE', 'signVerificationFail', 'Bad signature.'] as const),
)

/** Each attempt ends with the next of these: a failure, or the hash of the payment. */
function answer(...outcomes: (Error | string)[]) {
  const tracking = { swapSignatureVerificationRetry: vi.fn(), completeExchangeSuccess: vi.fn() }
  const showExchange: SwapContext['showExchange'] = ({ onSuccess, onCancel }) => {
    const outcome = outcomes.shift()
    if (typeof outcome === 'string') onSuccess({ operationHash: outcome, swapId: 'id' })
    onCancel(outcome) // closing the drawer says so, too
  }
  return { tracking, showExchange }
}
const waitForReports = (count: number) => vi.waitUntil(() => sent.length === count)

test('a signature that the device does not take is tried twice more', async () => {
  const context = answer(badSignature, badSignature, 'hash')
  const completed = await completeSwapWithRetries(context, swap)
  expect(completed).toEqual({ operationHash: 'hash', swapId: 'id' })
  const { mock } = context.tracking.swapSignatureVerificationRetry
  expect(mock.calls.map(([{ retryCount }]) => retryCount)).toEqual([1, 2])
  await waitForReports(3)
  expect(sent.map(({ path, body }) => [path, body.errorMessage])).toEqual([
    ['/v5/swap/cancelled', 'Bad signature. Code: R0'],
    ['/v5/swap/cancelled', 'Bad signature. Code: R1'],
    ['/v5/swap/accepted', undefined],
  ])
  expect(sent[2]?.body).not.toHaveProperty('transactionId')

  const third = completeSwapWithRetries(answer(badSignature, badSignature, badSignature), swap)
  await expect(third).rejects.toThrow('Code: R2')
})

test.each([
  [new Error('', { cause: new NotEnoughBalance('Too little') }), 'NotEnoughBalance', {}],
  [
    Object.assign(new NotEnoughGas('Gas'), { nativeBalance: '1', totalFees: '' }),
    'NotEnoughGas',
    { nativeBalance: '1' },
  ],
  [Object.assign(new NotEnoughGas('Gas'), { totalFees: '2' }), 'NotEnoughGas', {}],
] as const)('another failure is final', async (error, statusCode, fields) => {
  const failed = completeSwapWithRetries(answer(error as Error), swap)
  await expect(failed).rejects.toMatchObject({ step: 'INIT', title: statusCode })
  await waitForReports(1)
  const { body } = sent[0] ?? {}
  expect(body).toMatchObject({
    swapStep: 'INIT',
    statusCode,
    fromAmount: '5',
    data: '0x',
    swapType: 'float',
    payloadAddressMatchAccountAddress: true,
    maybeSeedMatch: false,
    ...fields,
  })
  for (const name of ['totalFees', 'toAccountAddress', 'refundAddress', 'seedIdFrom'])
    expect(body).not.toHaveProperty(name)
})

test('a payment that the settings held back is told as cancelled', async () => {
  setEnv('DISABLE_TRANSACTION_BROADCAST', true)
  await completeSwapWithRetries(answer('hash'), swap)
  await waitForReports(1)
  expect(sent[0]).toMatchObject({
    path: '/v5/swap/cancelled',
    body: { swapStep: 'SIGN_COIN_TRANSACTION', statusCode: 'DISABLE_TRANSACTION_BROADCAST' },
  })
})

test('a swap is noted with all that its provider has signed', () => {
  const [, update] = addToSwapHistory({
    ...swap,
    result: { operation: makeTestOperation(fromAccount.id), swapId: 'id' },
    transaction: { ...swap.transaction, amount: new BigNumber(290_000) },
    magnitudeAwareRate: new BigNumber(250_000_000).div(290_000),
  })
  const [entry] = update?.(fromAccount).swapHistory ?? []
  expect(entry?.toAmount).toEqual(new BigNumber(250_000_000))
})

test('an app may save a swap, whose amounts it writes in whole units', () => {
  const parent = makeTestAccount('0xto')
  const token = makeTestTokenAccount(parent)
  const amounts = { fromAmount: '0.5', toAmount: '1000', finalAmount: '999.5' }
  const entry = toSwapHistoryEntry(
    { provider: 'p', swapId: 'id', ...amounts },
    '0xhash',
    { account: fromAccount, mainAccount: fromAccount },
    { account: token, mainAccount: parent },
  )
  expect(entry).toEqual({
    provider: 'p',
    swapId: 'id',
    status: 'pending',
    tokenId: testToken.id,
    operationId: `${fromAccount.id}-0xhash-OUT`,
    receiverAccountId: parent.id,
    fromAmount: new BigNumber('5e17'),
    toAmount: new BigNumber(1_000_000_000),
    finalAmount: new BigNumber(999_500_000),
  })
})

test('what an app asks for must name accounts that it may know', async () => {
  const accounts = listKnownAccounts([fromAccount, toAccount])
  const [fromAccountId, toAccountId] = [fromAccount, toAccount].map(({ id }) => getAccountAlias(id))
  const request = { exchangeType: 'SWAP', provider: 'p', fromAccountId } as const
  await expect(getExchangeParamsForSwap(request, accounts)).rejects.toMatchObject({
    name: 'ExchangeError',
    cause: 'WRONG_SWAP_PARAMS',
  })
  const whole = { ...request, toAccountId }
  expect(await getExchangeParamsForSwap(whole, accounts)).toMatchObject({
    exchange: { fromAccount: { id: fromAccount.id }, toAccount: { id: toAccount.id } },
  })
  const foreign = getExchangeParamsForSwap({ ...whole, fromAccountId: fromAccount.id }, accounts)
  await expect(foreign).rejects.toMatchObject({ cause: 'ACCOUNT_ID_NOT_FOUND' })
})
