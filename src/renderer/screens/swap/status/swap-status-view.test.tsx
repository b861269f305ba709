// @vitest-environment jsdom
import { act, render } from '@testing-library/react'
import { Suspense } from 'react'
import { expect, test, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { SwapStatusDetails } from '#exchange/swap-service/swap-status.ts'
import { describeSwapStatus } from './swap-status-view.ts'

const account = makeTestAccount('UQ1', { currency: getCryptoCurrencyById('ton') })
const payment = makeTestOperation(account.id, { hash: 'message', extra: { explorerHash: 'known' } })

function ExplorerUrl({ payer }: { payer: Account }) {
  const details = { fromAccountId: payer.id, operationHash: 'message' } as SwapStatusDetails
  const write = String
  const swap = { swapId: '1', provider: 'harbour', latestStatus: undefined, details, write }
  return describeSwapStatus({ ...swap, accounts: [payer] }).explorerUrl
}

test.each([
  ['a payment', [payment], /\/known$/],
  ['one that is no longer stored', [], /\/by-msg-hash\/message$/],
])('the explorer finds %s by the name that it has there', async (_case, operations, url) => {
  const { container } = await act(async () =>
    render(
      <Suspense>
        <ExplorerUrl payer={{ ...account, operations }} />
      </Suspense>,
    ),
  )
  await vi.waitFor(() => expect(container.textContent).toMatch(url))
})
