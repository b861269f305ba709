import type { EditType } from '#core/model/account-bridge.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import type { EditPermissions } from '../edit-flow.ts'

export type EditTypeSelectionOptions = EditPermissions & {
  setEditType(editType: EditType): void
  learnMoreUrl?: string | undefined
}

export function useEditTypeSelection(options: EditTypeSelectionOptions) {
  const { setEditType } = options
  const url = useLocalizedWebsiteUrl(options.learnMoreUrl)
  const canSpeedup = options.haveFundToSpeedup && options.isOldestEditableOperation
  const canCancel = options.haveFundToCancel
  return {
    canSpeedup,
    canCancel,
    handleSpeedupClick: () => canSpeedup && setEditType('speedup'),
    handleCancelClick: () => canCancel && setEditType('cancel'),
    handleLearnMoreClick: () => url && openURL(url),
  }
}
