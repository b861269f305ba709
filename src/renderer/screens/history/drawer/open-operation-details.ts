import { lazy } from 'react'
import { translate } from '../../../shell/i18n/translations.ts'
import { setDrawer } from './drawer.ts'
import type { OperationIds } from './operation-facts.ts'

/** For `setDrawer`. */
export const OperationDetailsDrawer = lazy(() => import('./operation-details.tsx'))

export function openOperationDetails(ids: OperationIds): void {
  setDrawer(OperationDetailsDrawer, ids, { title: translate('operationDetails.title') })
}
