import { useMemo } from 'react'
import { page, track } from '#core/analytics/track.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import {
  type AnalyticsProperties,
  CONTACTS_ANALYTICS,
  type ContactsAnalytics,
  getContactsAnalyticsCounts,
} from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'

const { pageName } = CONTACTS_ANALYTICS

export const CONTACTS_PAGE_CATEGORIES: Readonly<Record<string, string>> = {
  [pageName.CONTACTS]: 'Contacts',
  [pageName.ACTIVATE_TALISO_SYNC]: 'Activate Taliso Sync',
  [pageName.ADD_CONTACT]: 'Add Contact',
  [pageName.CONTACT_DETAIL]: 'Contact detail',
  [pageName.ADDRESS_DETAIL]: 'Contacts Address detail',
  [pageName.EDIT_ADDRESS]: 'Edit address',
}

const platform = 'zvw'

/** Every event of the contacts tells how many there are. */
export function useContactsAnalytics(): ContactsAnalytics & {
  getGlobalProperties(): AnalyticsProperties
} {
  const contacts = useContacts()
  return useMemo(() => {
    const counts = getContactsAnalyticsCounts({ contacts })
    const complete = (properties: AnalyticsProperties) => ({ ...counts, ...properties, platform })
    return {
      getGlobalProperties: () => complete({}),
      trackEvent: (event, properties) => void track(event, complete(properties)),
      trackPage: (name, properties) =>
        void page(
          { category: CONTACTS_PAGE_CATEGORIES[name] ?? name, props: complete(properties) },
          { updateRoutes: true, refreshSource: true },
        ),
    }
  }, [contacts])
}
