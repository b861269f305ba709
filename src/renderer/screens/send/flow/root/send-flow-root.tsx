import type { ReactNode } from 'react'
import { SendFlowProvider } from '../flow-context.tsx'
import { type SendFlowOptions, useSendFlow } from './use-send-flow.ts'

export type SendFlowRootProps = SendFlowOptions & { children?: ReactNode }

/** Holds one send for as long as it is drawn. Waits at the nearest `Suspense` for the family's code. */
export function SendFlowRoot({ children, ...options }: SendFlowRootProps) {
  return <SendFlowProvider value={useSendFlow(options)}>{children}</SendFlowProvider>
}
