import { Suspense, useState } from 'react'
import { Provider } from 'react-redux'
import { encode } from 'ripple-binary-codec'
import { evmFamily } from '#coins/evm/family.ts'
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
registerCoinModules([xrpFamily, evmFamily])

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
        <Suspense>
          <SignMessageSummary account={makeTestAccount(buyer)} message={order} />
        </Suspense>
      </Box>
    </Provider>
  )
}

const buyer = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const order = {
  standard: 'EIP712',
  message: {
    primaryType: 'Order',
    message: { item: 'Tea', price: '12', buyer },
    domain: { name: 'Shop', version: '1', chainId: 1 },
    types: {
      Order: [
        { name: 'item', type: 'string' },
        { name: 'price', type: 'uint256' },
        { name: 'buyer', type: 'address' },
      ],
    },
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

/** Gives the account to a stranger's key, and pays 100 XRP for it. */
const takeOver = encode({
  TransactionType: 'SetRegularKey',
  Account: 'rHsMGQEkVNJmpGWs8XUBoTBiAAbwxZN5v3',
  RegularKey: 'rJb5KsHsDHF1YS5B5DU6QCkH5NsPaKQTcy',
  Fee: '100000000',
  Sequence: 3,
})

export const RawTransaction = () => <RawDialog transaction={takeOver} />
export const UnreadableTransaction = () => <RawDialog transaction="12000024…" />

const RawDialog = ({ transaction }: { transaction: string }) => (
  <Dialog
    opening={openModal('MODAL_SIGN_RAW_TRANSACTION', {
      account,
      transaction,
      onResult: forget,
      onCancel: forget,
    })}
  />
)
