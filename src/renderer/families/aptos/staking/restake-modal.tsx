import type { TakeBackParams } from '../modals.ts'
import { TakeBackDialog } from './take-back-dialog.tsx'

const analytics = {
  action: 'restaking',
  start: 'Restaking Flow',
  result: 'Restake Aptos Flow',
  details: 'restake Aptos Flow Step 3 View OpD Clicked',
  closed: 'CloseModalRestaking',
}

export default function AptosRestakeModal(params: TakeBackParams) {
  return (
    <TakeBackDialog {...params} name="MODAL_APTOS_RESTAKE" mode="restake" analytics={analytics} />
  )
}
