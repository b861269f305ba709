import { useState } from 'react'
import { Provider } from 'react-redux'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { SendFlowDialogBody } from './dialog/send-flow-dialog-body.tsx'
import { useSendFlowActions, useSendFlowNavigation, useSendFlowState } from './flow-context.tsx'
import type { SendFlowInitParams, SendFlowStepRegistry } from './flow-types.ts'
import { SendFlowRoot } from './root/send-flow-root.tsx'
import { SendFlowSessionProvider } from './session/flow-session-provider.tsx'
import { SEND_FLOW_STEP } from './steps.ts'

// The dialog around its steps, which are no more than their names here.

setEnv('MOCK', 'gallery')
registerCoinModules([xrpFamily])

const account = makeTestAccount('rSenderSenderSenderSenderSender', {
  currency: getCryptoCurrencyById('ripple'),
  balance: new BigNumber(1_234_500_000),
  spendableBalance: new BigNumber(1_224_500_000),
})

function Step() {
  const { currentStep, navigation } = useSendFlowNavigation()
  const { transaction, operation } = useSendFlowActions()
  const { recipientSearch } = useSendFlowState()
  return (
    <>
      <DialogBody>
        <p className="py-24 text-center body-2 text-muted">{currentStep}</p>
      </DialogBody>
      <DialogFooter className="flex-wrap">
        <ActionButton
          size="sm"
          onClick={() => {
            if (currentStep === 'RECIPIENT')
              transaction.setRecipient({ address: recipientSearch.text })
            navigation.goToNextStep()
          }}
        >
          Next
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="gray"
          onClick={() => navigation.goToStep('CUSTOM_FEES')}
        >
          Fees
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="gray"
          onClick={() => operation.onTransactionError(new Error('The node refused it'))}
        >
          Fail
        </ActionButton>
      </DialogFooter>
    </>
  )
}

const stepRegistry: SendFlowStepRegistry = Object.fromEntries(
  Object.keys(SEND_FLOW_STEP).map(step => [step, Step]),
)

function Flow(params: SendFlowInitParams) {
  const [store] = useState(createStore)
  const [isOpen, setOpen] = useState(true)
  return (
    <Provider store={store}>
      <ActionButton onClick={() => setOpen(true)}>Send</ActionButton>
      {isOpen && (
        <SendFlowRoot
          initParams={{ account, ...params }}
          onClose={() => setOpen(false)}
          stepRegistry={stepRegistry}
        >
          <SendFlowSessionProvider>
            <SendFlowDialogBody isOpen />
          </SendFlowSessionProvider>
        </SendFlowRoot>
      )}
    </Provider>
  )
}

export const Recipient = () => <Flow />
export const ToContact = () => (
  <Flow source="pay" recipient="rShopShopShopShopShopShopShopShop" skipRecipientStep />
)
