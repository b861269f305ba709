import type { EditType } from '#core/model/account-bridge.ts'

export function getEditTransactionTitleKey(stepId: string, editType: EditType | undefined): string {
  if (!editType || stepId === 'method') return 'operation.edit.title'
  return `operation.edit.${editType === 'cancel' ? 'cancel' : 'speedUp'}.title`
}
