import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import type {
  SendSigningActions,
  SendSigningState,
} from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getSendFlowDescriptor } from '../flow/currency/send-flow-descriptor.ts'
import { type SendFlow, SendFlowProvider } from '../flow/flow-context.tsx'
import type { ReachableStep, SendFlowActions, SendRecipient } from '../flow/flow-types.ts'
import { getFlowStatus } from '../flow/root/flow-status.ts'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { SEND_FLOW_STEP_CONFIG, type SendFlowStep } from '../flow/steps.ts'
import { stepRegistry } from './step-registry.ts'

// There is a device.
setEnv('MOCK', 'flow')

type Props = {
  step: SendFlowStep
  operation?: Partial<SendSigningState>
  recipient?: SendRecipient
  onClose?(): void
  onRetry?(): void
  goToStep?(step: ReachableStep): void
  setRecipient?(recipient: SendRecipient): void
  children: ReactNode
}

const currency = getCryptoCurrencyById('ripple')
const account = makeTestAccount('rSenderSenderSenderSenderSender', { currency })
const amount = new BigNumber(12_500_000)
const address = 'rShopShopShopShopShopShopShop'

/** For tests and the gallery: a send that has come to this step. */
export function FlowAt({ step, children, ...flow }: Props) {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <SendFlowProvider value={describeFlow(step, flow)}>
        <SendFlowSessionProvider>{children}</SendFlowSessionProvider>
      </SendFlowProvider>
    </Provider>
  )
}

function describeFlow(step: SendFlowStep, props: Omit<Props, 'step' | 'children'>): SendFlow {
  const { recipient = { address }, onClose = nothing, onRetry = nothing } = props
  const { goToStep = nothing, setRecipient = nothing } = props
  const operation = { optimisticOperation: null, error: null, signed: false, ...props.operation }
  const estimatedFees = new BigNumber(10)
  const totalSpent = amount.plus(estimatedFees)
  return {
    state: {
      state: {
        account: { account, parentAccount: null, currency },
        transaction: {
          transaction: { family: 'xrp', amount, recipient: recipient.address },
          status: { errors: {}, warnings: {}, estimatedFees, amount, totalSpent },
          bridgePending: false,
          bridgeError: null,
        },
        recipient,
        operation,
        flowStatus: getFlowStatus(operation),
      },
      uiConfig: getSendFlowDescriptor(currency),
      recipientSearch: { text: recipient.address, isScannerOpen: false },
      amountEntry: { side: 'crypto' },
      isRecipientAddressComplete: true,
      source: undefined,
    },
    actions: {
      close: onClose,
      operation: { onRetry } as Partial<SendSigningActions> as SendSigningActions,
      transaction: { setRecipient, updateTransaction: nothing },
    } as Partial<SendFlowActions> as SendFlowActions,
    navigation: {
      currentStep: step,
      currentStepConfig: SEND_FLOW_STEP_CONFIG[step],
      currentStepRenderer: stepRegistry[step],
      canGoBack: false,
      navigation: { goToStep, goToNextStep: nothing, goToPreviousStep: nothing },
    },
  }
}

const nothing = () => {}
