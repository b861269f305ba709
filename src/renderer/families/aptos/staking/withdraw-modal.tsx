import type { TakeBackParams } from '../modals.ts'
import { TakeBackDialog } from './take-back-dialog.tsx'

const analytics = {
  action: 'withdrawing',
  start: 'Withdrawing Flow',
  result: 'Withdraw Aptos Flow',
  closed: 'CloseModalWithdrawing',
}

export default function AptosWithdrawModal(params: TakeBackParams) {
  return (
    <TakeBackDialog {...params} name="MODAL_APTOS_WITHDRAW" mode="withdraw" analytics={analytics} />
  )
}
