import { useSendFlowState } from '../flow-context.tsx'
import { useFlowSession } from './flow-session.ts'
import { buildSendAnalyticsProperties } from './send-analytics-properties.ts'

/** What every event of the flow's steps says. */
export function useFlowProperties() {
  const { state, source } = useSendFlowState()
  const { flowSessionId } = useFlowSession()
  const { account, parentAccount } = state.account
  return {
    ...buildSendAnalyticsProperties(account, parentAccount, true, source),
    flow_session_id: flowSessionId,
  }
}
