import { useState } from 'react'
import { Provider } from 'react-redux'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type SendContacts, SendContactsContext } from '../flow/contacts/send-contacts.ts'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import { useSendFlowState } from '../flow/flow-context.tsx'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { RecentHistoryStep } from './recent-history-step.tsx'
import { RecipientStep } from './recipient-step.tsx'

setEnv('MOCK', 'gallery')
registerCoinModules([xrpFamily])

const currency = getCryptoCurrencyById('ripple')
const coins = { balance: new BigNumber(1_234_500_000), spendableBalance: new BigNumber(1e9) }
const account = makeTestAccount('rSenderSenderSenderSenderSender', { currency, ...coins })
const savings = makeTestAccount('rSavingsSavingsSavingsSavings', { currency, ...coins })

const contactOf = (name: string, ...addresses: string[]) => ({
  id: name,
  name,
  addresses: addresses.map((address, index) => ({
    id: `${name}${index}`,
    currencyId: 'ripple',
    address,
    label: index === 0 ? 'Wallet' : 'Exchange',
  })),
})
const addressBook: SendContacts = {
  isEnabled: true,
  contacts: [
    contactOf('Ann', 'rAnnAnnAnnAnnAnnAnnAnnAnnAnn'),
    contactOf('Bob', 'rBobBobBobBobBobBobBobBobBob', 'rExchangeExchangeExchangeExch'),
  ],
}

function Chosen() {
  const { recipient } = useSendFlowState().state
  return (
    <DialogBody>
      <output data-testid="chosen">{JSON.stringify(recipient)}</output>
    </DialogBody>
  )
}

type Props = { recipient?: string; contacts?: SendContacts }

function Flow({ recipient, contacts }: Props) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(accountsLoaded({ accounts: [account, savings], accountsUserData: [] }))
    return store
  })
  const [isOpen, setOpen] = useState(true)
  const stepRegistry = {
    RECIPIENT: RecipientStep,
    RECENT_HISTORY: RecentHistoryStep,
    AMOUNT: Chosen,
    SKIP_MEMO_CONFIRMATION: Chosen,
    ADD_CONTACT: Chosen,
  }
  return (
    <Provider store={store}>
      <ActionButton onClick={() => setOpen(true)}>Send</ActionButton>
      {isOpen && (
        <SendContactsContext value={contacts ?? { isEnabled: false, contacts: [] }}>
          <SendFlowRoot
            initParams={{ account, recipient }}
            onClose={() => setOpen(false)}
            stepRegistry={stepRegistry}
          >
            <SendFlowSessionProvider>
              <SendFlowDialogBody isOpen />
            </SendFlowSessionProvider>
          </SendFlowRoot>
        </SendContactsContext>
      )}
    </Provider>
  )
}

export const Empty = () => <Flow />
export const NewAddress = () => <Flow recipient="rShopShopShopShopShopShopShop" />
export const OwnAccount = () => <Flow recipient={savings.freshAddress} />
export const OwnAddress = () => <Flow recipient={account.freshAddress} />
export const WrongNetwork = () => <Flow recipient="bitcoin:bc1qexample" />
export const WrongAddress = () => <Flow recipient="invalid" />
export const Contacts = () => <Flow contacts={addressBook} />
export const ContactFound = () => <Flow contacts={addressBook} recipient="ann" />
export const NewWithContacts = () => (
  <Flow contacts={addressBook} recipient="rShopShopShopShopShopShopShop" />
)
