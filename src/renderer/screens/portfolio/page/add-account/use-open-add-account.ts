import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'

const drawer = { location: 'add_account' }

export function useOpenAddAccount(): () => void {
  const { openAssetFlow } = useOpenAssetFlow(drawer, 'portfolio_add_account')
  return () => {
    setTrackingSource(AnalyticsFlowLocation.addAccountModal)
    openAssetFlow()
  }
}
