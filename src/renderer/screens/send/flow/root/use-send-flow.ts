import { useMemo, useReducer } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useBridgeTransaction } from '#core/transactions/use-bridge-transaction.ts'
import { useSendSigningState } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { doNotAskAgainSkipMemoSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getSendFlowDescriptor } from '../currency/send-flow-descriptor.ts'
import type { SendFlow } from '../flow-context.tsx'
import type {
  ReachableStep,
  SendFlowInitParams,
  SendFlowStatus,
  SendFlowStepRegistry,
} from '../flow-types.ts'
import { hasHadMemo } from '../outgoing-payments.ts'
import { SEND_FLOW_SOURCE, SEND_FLOW_STEP_CONFIG, type SendFlowStep } from '../steps.ts'
import {
  advanceFlow,
  type FlowEvent,
  type FlowProgress,
  startProgress,
  stepsAfterReview,
} from './flow-progress.ts'
import { getFlowStatus } from './flow-status.ts'
import { findFirstStep, proposeRecipient, startTransaction } from './start-flow.ts'
import { useFlowActions } from './use-flow-actions.ts'
import { useLatestAccount } from './use-latest-account.ts'
import { useSameWhileEqual } from './use-same-while-equal.ts'

export type SendFlowOptions = {
  initParams: SendFlowInitParams
  onClose(): void
  stepRegistry: SendFlowStepRegistry
}

/** All that the steps of one send share. */
export function useSendFlow({ initParams, onClose, stepRegistry }: SendFlowOptions): SendFlow {
  const { source } = initParams
  const draft = useStartedTransaction(initParams)
  const { account, parentAccount, transaction, status, bridgePending, bridgeError } = draft
  const signing = useSendSigningState()
  const flowStatus = getFlowStatus(signing.state)
  const currency = account ? getAccountCurrency(account) : undefined
  const uiConfig = useMemo(() => getSendFlowDescriptor(currency), [currency])

  const mayLeaveOutMemo = useAppSelector(doNotAskAgainSkipMemoSelector)
  const asksForMemo = (address: string) =>
    uiConfig.hasMemo &&
    (!mayLeaveOutMemo || (!!account && hasHadMemo(address, account, parentAccount)))
  const [progress, advance] = useReducer(
    (latest: FlowProgress, event: FlowEvent) => advanceFlow(latest, event, asksForMemo),
    initParams,
    params => startProgress(findFirstStep(params, uiConfig), proposeRecipient(params)),
  )
  const { path, ...entries } = progress
  const openStep = path.at(-1) as ReachableStep
  const currentStep = findShownStep(openStep, flowStatus, source)
  // After a failure, the next try is another payment.
  useLatestAccount(draft, stepsAfterReview.includes(openStep) && !signing.state.error)

  const flowState = useSameWhileEqual({
    account: useSameWhileEqual({ account, parentAccount, currency }),
    transaction: useSameWhileEqual({ transaction, status, bridgePending, bridgeError }),
    recipient: entries.recipient,
    operation: signing.state,
    flowStatus,
  })
  const { recipientSearch, isRecipientAddressComplete, amountEntry } = entries
  const currentStepConfig = SEND_FLOW_STEP_CONFIG[currentStep]
  return {
    state: useSameWhileEqual({
      state: flowState,
      uiConfig,
      recipientSearch,
      isRecipientAddressComplete,
      amountEntry,
      source,
    }),
    actions: useFlowActions({ initParams, draft, operation: signing.actions, advance, onClose }),
    navigation: useSameWhileEqual({
      currentStep,
      currentStepConfig,
      currentStepRenderer: stepRegistry[currentStep],
      canGoBack: !!currentStepConfig.canGoBack && path.length > 1,
      navigation: useMemo(
        () => ({
          goToStep: (step: ReachableStep) => advance({ type: 'step', step }),
          goToNextStep: () => advance({ type: 'next' }),
          goToPreviousStep: () => advance({ type: 'back' }),
        }),
        [],
      ),
    }),
  }
}

/** There is a transaction from the start, so that no choice of the user can be lost. */
function useStartedTransaction(initParams: SendFlowInitParams) {
  const { account, parentAccount } = initParams
  const bridge = useAccountBridge(account, parentAccount)
  return useBridgeTransaction(bridge, () => ({
    account,
    parentAccount,
    transaction: account && bridge && startTransaction(bridge, account, initParams),
  }))
}

function findShownStep(
  openStep: ReachableStep,
  flowStatus: SendFlowStatus,
  source: string | undefined,
): SendFlowStep {
  if (openStep !== 'SIGNATURE' || flowStatus === 'idle') return openStep
  const isPaid = flowStatus === 'success' && source === SEND_FLOW_SOURCE.PAY
  return isPaid ? 'PAY_SUCCESS' : 'CONFIRMATION'
}
