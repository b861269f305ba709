import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { useSelfTransferAction } from './use-self-transfer-action.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const useHeaderActions: FamilyUiModule['accountHeaderManageActions'] = props => [
  ...useSelfTransferAction(props),
  ...useStakeActions(props),
]
