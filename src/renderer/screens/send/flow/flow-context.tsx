import { createContext, type ReactNode, use } from 'react'
import type { SendFlowActions, SendFlowNavigation, SendFlowStateSlice } from './flow-types.ts'

const StateContext = createContext<SendFlowStateSlice | null>(null)
const ActionsContext = createContext<SendFlowActions | null>(null)
const NavigationContext = createContext<SendFlowNavigation | null>(null)

export type SendFlow = {
  state: SendFlowStateSlice
  actions: SendFlowActions
  navigation: SendFlowNavigation
}

/** In three parts, so that a step is only drawn again for what it reads. */
export function SendFlowProvider({ value, children }: { value: SendFlow; children?: ReactNode }) {
  return (
    <NavigationContext value={value.navigation}>
      <ActionsContext value={value.actions}>
        <StateContext value={value.state}>{children}</StateContext>
      </ActionsContext>
    </NavigationContext>
  )
}

export const useSendFlowState = () => inFlow(use(StateContext))
export const useSendFlowActions = () => inFlow(use(ActionsContext))
export const useSendFlowNavigation = () => inFlow(use(NavigationContext))

function inFlow<Value>(value: Value | null): Value {
  if (!value) throw new Error('This belongs into the send flow')
  return value
}
