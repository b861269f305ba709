import { getTransactionExplorerUrl } from '#core/currencies/explorer-views.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { toMessageHash } from './message-hash.ts'

export const familyUiModule: FamilyUiModule = {
  getTransactionExplorer: (view, { hash }) => getTransactionExplorerUrl(view, toMessageHash(hash)),
}
