import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'

export type AnalyticsProperties = Record<string, unknown>
export type ContactsAnalytics = {
  trackEvent(event: string, properties: AnalyticsProperties): void
  trackPage(page: string, properties: AnalyticsProperties): void
}

export const CONTACTS_ANALYTICS = {
  source: {
    ENTRY: 'entry',
    LIST: 'list',
    SEARCH: 'search',
    TALISO_SYNC_GATE: 'taliso_sync_gate',
    ADD_CONTACT: 'add_contact',
    PICTURE: 'picture',
    CONTACT_DETAIL: 'contact_detail',
    ADD_ADDRESS: 'add_address',
    EDIT_ADDRESS: 'edit_address',
    ADDRESS_DETAIL: 'address_detail',
    QUICK_ACTION: 'quick_action',
  },
  flow: { CONTACTS: 'contacts', SEND: 'send' },
  pageName: {
    CONTACTS: 'Page Contacts',
    ACTIVATE_TALISO_SYNC: 'Page Activate Taliso Sync',
    ADD_CONTACT: 'Page Add Contact',
    CONTACT_DETAIL: 'Page Contact detail',
    ADDRESS_DETAIL: 'Page Contacts Address detail',
    EDIT_ADDRESS: 'Page Edit address',
  },
  button: {
    contacts: 'contacts',
    addContact: 'add contact',
    contact: 'contact_details',
    activateTalisoSync: 'activate taliso sync',
    dismiss: 'dismiss',
    contactPicture: 'contact picture',
    saveContact: 'save contact',
    editContact: 'edit contact',
    validateEditContact: 'validate edit contact',
    deleteContact: 'delete contact',
    addAddress: 'add address',
    disabledNetworkTooltip: 'disabled network tooltip',
    saveAddress: 'save address',
    applyChanges: 'apply changes',
    send: 'send',
    edit: 'edit',
    delete: 'delete',
  },
  event: {
    BUTTON_CLICKED: 'button_clicked',
    SEARCH_QUERY: 'search_query',
    ERROR_DISPLAYED: 'error_displayed',
    CONTACT_ADDED: 'contact_added',
    ADDRESS_ADDED: 'address_added',
    ADDRESS_EDITED: 'address_edited',
  },
  page: {
    MY_WALLET: 'My Wallet',
    CONTACTS: 'contacts',
    CONTACT_DETAIL: 'contact detail',
    CONTACT_DETAIL_SNAKE: 'contact_detail',
    ADD_CONTACT: 'add contact',
    TALISO_SYNC_GATE: 'taliso sync gate',
    ADDRESS_DETAIL: 'address detail',
    EDIT_ADDRESS: 'edit address',
  },
} as const

const { source, flow, pageName, button, event, page } = CONTACTS_ANALYTICS

/** Sent with every event of the contacts. */
export function getContactsAnalyticsCounts({ contacts }: { contacts: readonly Contact[] }) {
  const others = contacts.filter(({ isMe }) => !isMe)
  return {
    contactsCount: others.length,
    externalAddressesSavedCount: others.reduce((sum, one) => sum + one.addresses.length, 0),
    myAddressesSavedCount: contacts.find(({ isMe }) => isMe)?.addresses.length ?? 0,
  }
}

type PageName = (typeof pageName)[keyof typeof pageName]
type Source = (typeof source)[keyof typeof source]

/** `from` is where the user comes from. */
export function trackContactsPage(
  { trackPage }: ContactsAnalytics,
  name: PageName,
  from: Source,
): void {
  trackPage(name, { source: from, flow: flow.CONTACTS })
}

export function trackContactRowClicked(
  { trackEvent }: ContactsAnalytics,
  contactId: string,
  meId: string,
): void {
  trackEvent(event.BUTTON_CLICKED, {
    source: source.LIST,
    button: button.contact,
    page: page.CONTACTS,
    myContact: contactId === meId,
  })
}

const atSyncGate = {
  source: source.TALISO_SYNC_GATE,
  page: page.TALISO_SYNC_GATE,
  flow: flow.CONTACTS,
}

export function trackSyncGateDismissed({ trackEvent }: ContactsAnalytics): void {
  trackEvent(event.BUTTON_CLICKED, { ...atSyncGate, button: button.dismiss })
}

export function trackSyncGateActivated({ trackEvent }: ContactsAnalytics): void {
  trackEvent(event.BUTTON_CLICKED, { ...atSyncGate, button: button.activateTalisoSync })
}

export function trackAddAddressClicked(
  { trackEvent }: ContactsAnalytics,
  contactId: string,
  meId: string,
): void {
  trackEvent(event.BUTTON_CLICKED, {
    source: source.CONTACT_DETAIL,
    button: button.addAddress,
    page: page.CONTACT_DETAIL,
    isSelf: contactId === meId,
  })
}

export function trackQuickAction(
  { trackEvent }: ContactsAnalytics,
  action: string,
  asset?: string,
  network?: string,
): void {
  trackEvent(event.BUTTON_CLICKED, {
    source: source.QUICK_ACTION,
    button: action,
    page: page.CONTACT_DETAIL,
    ...(asset && { asset }),
    ...(network && { network }),
  })
}

export function withSaveAddressButton(
  properties: AnalyticsProperties,
  more: AnalyticsProperties,
): AnalyticsProperties {
  return { ...properties, button: button.saveAddress, ...more }
}

/** For `useCreateContactDialog`. */
export function useAddContactAnalytics(
  analytics: ContactsAnalytics,
  onSaveSuccess: (contact: Contact) => void,
) {
  const { trackEvent } = analytics
  const origin = { source: source.ADD_CONTACT, page: page.ADD_CONTACT }
  return {
    callbacks: {
      onOpen() {
        trackEvent(event.BUTTON_CLICKED, {
          source: source.LIST,
          button: button.addContact,
          page: page.CONTACTS,
        })
        trackContactsPage(analytics, pageName.ADD_CONTACT, source.ADD_CONTACT)
      },
      onConfirm: () =>
        trackEvent(event.BUTTON_CLICKED, {
          ...origin,
          button: button.saveContact,
          hasPicture: false,
          flow: flow.CONTACTS,
        }),
      onInvalidNameErrorDisplayed: () =>
        trackEvent(event.ERROR_DISPLAYED, { ...origin, errorType: 'invalid name' }),
    },
    onSaveSuccess(contact: Contact) {
      trackEvent(event.CONTACT_ADDED, { ...origin, hasCustomPicture: false, flow: flow.CONTACTS })
      onSaveSuccess(contact)
    },
  }
}
