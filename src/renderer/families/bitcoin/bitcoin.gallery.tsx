import { Suspense, useState } from 'react'
import { Provider } from 'react-redux'
import { bitcoinFamily } from '#coins/bitcoin/family.ts'
import { type BitcoinTransaction, createTransaction } from '#coins/bitcoin/transaction.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { Box } from '#design/older/layout/box.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AddressWarnings } from './address-warnings.tsx'
import BitcoinFeeFields from './fees/bitcoin-fee-fields.tsx'

registerCoinModules([bitcoinFamily])

const rate = (feePerByte: number) => new BigNumber(feePerByte)
const account = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
const zero = rate(0)
const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }
const draft: BitcoinTransaction = {
  ...createTransaction(),
  feePerByte: rate(6),
  networkInfo: {
    family: 'bitcoin',
    relayFeePerByte: rate(1),
    feeItems: {
      defaultFeePerByte: rate(6),
      items: [
        { key: '0', speed: 'fast', feePerByte: rate(12) },
        { key: '1', speed: 'medium', feePerByte: rate(6) },
        { key: '2', speed: 'slow', feePerByte: rate(3) },
      ],
    },
  },
}

function Fields({ start }: { start: BitcoinTransaction }) {
  const [transaction, setTransaction] = useState(start)
  return (
    <BitcoinFeeFields
      account={account}
      status={status}
      transaction={transaction}
      onChange={changed => setTransaction(changed as BitcoinTransaction)}
    />
  )
}

export function Fees() {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <Suspense>
        <Box width={510} flow={6}>
          <Fields start={draft} />
          <Fields start={{ ...draft, feesStrategy: 'custom' }} />
        </Box>
      </Suspense>
    </Provider>
  )
}

export const Warnings = () => (
  <Box width={510} flow={4}>
    <AddressWarnings account={{ ...account, derivationMode: 'taproot' }} />
    <AddressWarnings account={{ ...account, currency: getCryptoCurrencyById('dash') }} />
  </Box>
)
