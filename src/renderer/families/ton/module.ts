import { WholeBalanceHint } from '#renderer/shell/device-action/screens/review/whole-balance-hint.tsx'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { CommentRow } from './comment-row.tsx'

export const familyUiModule: FamilyUiModule = {
  operationDetails: { OperationDetailsExtra: CommentRow },
  transactionConfirmFields: { footer: WholeBalanceHint },

  /** Until the chain has the payment, only the hash of its message is known. */
  getTransactionExplorer(view, { hash, extra }) {
    const shown = extra?.explorerHash || `by-msg-hash/${hash}`
    return view?.tx?.replace('$hash', () => shown)
  },
}
