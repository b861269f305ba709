import type { TakeBackParams } from '../modals.ts'
import { TakeBackDialog } from './take-back-dialog.tsx'

const analytics = {
  action: 'unstaking',
  start: 'Unstaking Flow',
  result: 'Unstake Aptos Flow',
  closed: 'CloseModalUnstaking',
}

export default function AptosUnstakeModal(params: TakeBackParams) {
  return (
    <TakeBackDialog {...params} name="MODAL_APTOS_UNSTAKE" mode="unstake" analytics={analytics} />
  )
}
