import { useSendFlowState } from '../flow-context.tsx'
import { buildSendAnalyticsProperties } from './send-analytics-properties.ts'

/** What every event of the flow's steps says. */
export function useFlowProperties() {
  const { state, source } = useSendFlowState()
  const { account, parentAccount } = state.account
  return buildSendAnalyticsProperties(account, parentAccount, true, source)
}
