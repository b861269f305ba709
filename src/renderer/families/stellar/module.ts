import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'

const UnacceptedAsset = lazyPart(() => import('./assets/unaccepted-asset.tsx'))

export const familyUiModule: FamilyUiModule = {
  AccountPageSection: lazyPart(() => import('./assets/add-asset-section.tsx')),
  receiveWarning: { component: UnacceptedAsset },
  StepReceiveFundsPostAlert: UnacceptedAsset,
  sendAmountFields: { component: lazyPart(() => import('./send/stellar-fee-fields.tsx')) },
  sendRecipientFields: {
    component: lazyPart(() => import('./send/stellar-memo-fields.tsx')),
    fields: ['transaction'],
  },
}
