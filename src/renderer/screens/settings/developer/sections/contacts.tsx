import { useTranslation } from '#core/display/use-translation.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import {
  mergeContactsFlagOverride,
  parseEligibleFamiliesText,
  useContactsFeature,
} from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'
import { ContactsFamiliesCard } from '../switches/contacts-families-card.tsx'
import { ToggleFieldCard } from '../switches/field-cards.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <DeveloperExpandableSection
      title={t('settings.developer.contactsDevTool.title')}
      Panel={ContactsDevTool}
    />
  )
}

function ContactsDevTool({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const flag = useFeature('zvwContacts')
  const { isEnabled, eligibleAddressFamilies } = useContactsFeature('desktop')
  const write = (change: Parameters<typeof mergeContactsFlagOverride>[1]) =>
    dispatch(setOverride({ key: 'zvwContacts', value: mergeContactsFlagOverride(flag, change) }))

  const about = t('settings.developer.contactsDevTool.description')
  if (!expanded) return about
  return (
    <div className="flex flex-col gap-12">
      {about}
      <ToggleFieldCard
        label={t('settings.developer.contactsDevTool.enabled')}
        value={isEnabled}
        onChange={enabled => write({ enabled })}
      />
      <ToggleFieldCard
        label={t('settings.developer.contactsDevTool.newBadge')}
        value={flag.params?.newBadge === true}
        onChange={newBadge => write({ params: { newBadge } })}
        note={isEnabled ? undefined : t('settings.developer.contactsDevTool.newBadgeNote')}
      />
      <ContactsFamiliesCard
        disabled={!isEnabled}
        families={eligibleAddressFamilies}
        onChoose={families => write({ params: { eligibleAddressFamilies: families } })}
        onApply={text =>
          write({ params: { eligibleAddressFamilies: parseEligibleFamiliesText(text) } })
        }
      />
    </div>
  )
}
