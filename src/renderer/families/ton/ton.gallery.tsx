import { Suspense, useState } from 'react'
import { Provider } from 'react-redux'
import { tonFamily } from '#coins/ton/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { ReviewedTransaction } from '#renderer/screens/send/entry/signature/reviewed-transaction.tsx'
import { SendSignaturePrompt } from '#renderer/screens/send/entry/signature/send-signature-prompt.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

supplyFakeHost()
registerCoinModules([tonFamily])

const recipient = 'UQCxE6mUtQJKFnGfaROTKOt1lZbDiiX1kCixRv7Nw2Id_p0p'
const account = makeTestAccount(recipient, { currency: getCryptoCurrencyById('ton') })
const [amount, estimatedFees] = [new BigNumber(990_000_000), new BigNumber(5_000_000)]
const status = { amount, estimatedFees, totalSpent: amount, errors: {}, warnings: {} }

const device = { modelId: 'pelloC' } as Device

/** The device names no sum. */
export function Everything() {
  const [store] = useState(createStore)
  const transaction = { family: 'ton', recipient, amount, useAllAmount: true }
  return (
    <Provider store={store}>
      <Suspense>
        <div className="w-400">
          <SendSignaturePrompt device={device}>
            <ReviewedTransaction
              device={device}
              account={account}
              transaction={transaction}
              status={status}
            />
          </SendSignaturePrompt>
        </div>
      </Suspense>
    </Provider>
  )
}
