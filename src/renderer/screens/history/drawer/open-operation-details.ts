import { track } from '#core/analytics/track.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import type { HistoryOperationRow } from '../rows/history-operation-row.ts'
import type { OperationIds } from './operation-facts.ts'

/** For `setDrawer`. */
export const OperationDetailsDrawer = lazyPart(() => import('./operation-details.tsx'))

export function openOperationDetails(ids: OperationIds): void {
  setDrawer(OperationDetailsDrawer, ids, { title: translate('operationDetails.title') })
}

type Tracking = { page: string; currency: string | undefined }

export function openHistoryRow(row: HistoryOperationRow, tracking: Tracking): void {
  const { operation, account, parentAccount } = row
  void track('transaction_clicked', { transaction: operation.type, ...tracking })
  openOperationDetails({
    operationId: operation.id,
    accountId: account.id,
    parentId: parentAccount?.id,
  })
}
