import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { network } from '#core/network/network.ts'
import { fetchPerpsWithdrawQuote, toTypedData } from './perps-quotes.ts'
import { toWithdrawError } from './withdraw-errors.ts'

vi.mock('#core/network/network.ts', () => ({ network: vi.fn() }))
vi.mock('#exchange/swap-service/swap-client.ts', () => ({
  swapServiceUrl: (path: string) => path,
  commonSwapHeaders: () => ({}),
}))

const tooLittle = (minAmount: unknown) => ({
  code: 'amount_off_limits',
  message: 'limits',
  additionalFields: { minAmount },
})
test.each([
  [tooLittle('5'), 'WithdrawMinimumAmountError', '5', 'limits'],
  [tooLittle('3'), 'WithdrawApiError', undefined, 'limits'],
  [tooLittle('5e3'), 'WithdrawApiError', undefined, 'limits'],
  [{ code: 'SWAP_QUOTE_LOW_LIQUIDITY' }, 'WithdrawLowLiquidityError', undefined, 'HTTP 400'],
  [{ code: 'constructor' }, 'WithdrawApiError', undefined, 'HTTP 400'],
  ['nonsense', 'WithdrawApiError', undefined, 'HTTP 400'],
])('%j is a %s', (body, name, minAmount, message) => {
  const error = toWithdrawError({ status: 400, body, requestedAmount: new BigNumber(4) })
  expect(error).toMatchObject({ name, status: 400, message: expect.stringContaining(message) })
  expect((error as { minAmount?: BigNumber }).minAmount?.toFixed()).toBe(minAmount)
})

test('a withdrawal is offered with what the user signs for it, or with the reason', async () => {
  const [from, to] = [makeTestAccount('0x1'), makeTestAccount('0x2')]
  const trade = { accounts: [from, to], from, to, amount: new BigNumber(4) }
  const ask = () => fetchPerpsWithdrawQuote({ ...trade, counterValueCurrency: 'USD' })
  const answer = (data: object) => vi.mocked(network).mockResolvedValueOnce({ data } as never)
  const quote = { provider: 'swapkit_hyperliquid', quoteDetails: { receiveAmount: '3.9' } }
  const types = {
    Order: [{ name: 'to', type: 'Person[]' }],
    Person: [{ name: 'wallet', type: 'address' }],
  }
  const typedData = { domain: { name: 'x' }, types, value: { to: [] } }

  answer({ quotes: [{ ...quote, customFields: { swapId: 's', typedData } }] })
  const { payload, amountTo } = await ask()
  expect(amountTo.toFixed()).toBe('3.9')
  expect(payload && JSON.parse(toTypedData(payload))).toEqual({
    domain: { name: 'x' },
    types,
    primaryType: 'Order',
    message: { to: [] },
  })
  answer({ quotes: [{ ...quote, customFields: { swapId: 's' } }] })
  expect(await ask()).not.toHaveProperty('payload')
  const parameter = { minAmount: '5', maxAmount: null }
  answer({ quotes: null, errors: [{ code: 'amount_off_limits', message: null, parameter }] })
  await expect(ask()).rejects.toMatchObject({ name: 'WithdrawMinimumAmountError' })
})
