import { useState } from 'react'
import { Provider } from 'react-redux'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { Box } from '#design/older/layout/box.tsx'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { SignMessageSummary } from './message/sign-message-summary.tsx'

setEnv('MOCK', 'gallery')
registerCoinModules([xrpFamily])

const account = makeTestAccount('rSenderSenderSenderSenderSender', {
  currency: getCryptoCurrencyById('ripple'),
  balance: new BigNumber(1_234_500_000),
})
const forget = () => {}

function Dialog({ opening }: { opening: ReturnType<typeof openModal> }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(opening)
    return store
  })
  return (
    <Provider store={store}>
      <ModalHost />
    </Provider>
  )
}

export const Message = () => (
  <Dialog
    opening={openModal('MODAL_SIGN_MESSAGE', {
      account,
      message: {
        message:
          'Shop.example wants you to sign in with your account.\n\nNonce: 32891756\nIssued at: 2027-01-01T12:00:00Z',
      },
      onConfirmationHandler: forget,
      onFailHandler: forget,
      onClose: forget,
    })}
  />
)

/** As it stands under what the device asks for. */
export function TypedMessage() {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <Box width={460}>
        <SignMessageSummary account={account} message={order} />
      </Box>
    </Provider>
  )
}

const order = {
  standard: 'EIP712',
  message: {
    domain: { name: 'Shop', version: '1', chainId: 1 },
    primaryType: 'Order',
    message: { item: 'Tea', price: '12', buyer: '0x9858EfFD232B4033E47d90003D41EC34EcaEda94' },
  },
}

const transaction = {
  family: 'xrp',
  amount: new BigNumber(12_500_000),
  fees: new BigNumber(10),
  tag: 7,
  recipient: 'rJb5KsHsDHF1YS5B5DU6QCkH5NsPaKQTcy',
}

export const Transaction = () => (
  <Dialog
    opening={openModal('MODAL_SIGN_TRANSACTION', {
      account,
      transaction,
      onResult: forget,
      onCancel: forget,
    })}
  />
)

export const RawTransaction = () => (
  <Dialog
    opening={openModal('MODAL_SIGN_RAW_TRANSACTION', {
      account,
      transaction: '12000024…',
      onResult: forget,
      onCancel: forget,
    })}
  />
)
