import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '../../../../shell/analytics/flow-locations.ts'
import { useOpenAssetFlow } from '../../../asset-picker/opening/use-open-asset-flow.ts'

const drawer = { location: 'add_account' }

export function useOpenAddAccount(): () => void {
  const { openAssetFlow } = useOpenAssetFlow(drawer, 'portfolio_add_account')
  return () => {
    setTrackingSource(AnalyticsFlowLocation.addAccountModal)
    openAssetFlow()
  }
}
