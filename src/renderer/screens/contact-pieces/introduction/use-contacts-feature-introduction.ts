import { useFeatureIntroduction } from '#packages/contacts/flow-contacts-list/sync-gate.ts'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { setHasDismissedContactsFeatureIntroduction } from '#renderer/shell/store/settings/settings.slice.ts'
import { hasDismissedContactsFeatureIntroductionSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

export function useContactsFeatureIntroductionPreference() {
  const dispatch = useAppDispatch()
  return {
    isDismissed: useAppSelector(hasDismissedContactsFeatureIntroductionSelector),
    markDismissed: () => void dispatch(setHasDismissedContactsFeatureIntroduction(true)),
  }
}

/** Whether the user still has to learn what contacts are good for. */
export const useContactsFeatureIntroduction = () =>
  useFeatureIntroduction({
    isContactsEntryAvailable: useContactsFeature('desktop').isEnabled,
    preference: useContactsFeatureIntroductionPreference(),
  })
