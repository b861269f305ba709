import { useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { PerpsDialog } from './perps-dialog.tsx'
import { PerpsForm } from './perps-form.tsx'

const account = makeTestAccount('0x1', { spendableBalance: new BigNumber(25e17) })

type Props = { given?: string; error?: string; isLoading?: boolean }

function Deposit({ given = '', error, isLoading = false }: Props) {
  const [store] = useState(createStore)
  const [text, setText] = useState(given)
  const quoted = text && !error ? `${text} USDC will arrive` : undefined
  return (
    <Provider store={store}>
      <PerpsDialog
        isOpen
        title="Deposit"
        description="To your trading account."
        asker={{ name: 'Perpetuals', host: 'perps.example' }}
        onClose={() => {}}
      >
        <PerpsForm
          text={text}
          account={account}
          error={error}
          isLoading={isLoading}
          quoted={quoted}
          prefix="perpsDeposit"
          ticker="USDC"
          decimalPlaces={6}
          maxAmount={new BigNumber(250)}
          provider="SwapKit"
          canReview={quoted !== undefined && !isLoading}
          onType={setText}
          onPickAccount={() => {}}
          onReview={() => {}}
        />
      </PerpsDialog>
    </Provider>
  )
}

export const Offer = () => <Deposit given="125" />
export const Loading = () => <Deposit given="125" isLoading />
export const TooMuch = () => <Deposit given="300" />
