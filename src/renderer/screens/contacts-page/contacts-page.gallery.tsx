import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { addAddress, addContact } from '#packages/contacts/entity-contact/contacts.slice.ts'
import { ME_CONTACT_ID } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { createContactsIntentView } from '#renderer/screens/contact-pieces/intents/contacts-intent-view.tsx'
import { SignerMismatchDialog } from '#renderer/screens/contact-pieces/intents/signer-mismatch-dialog.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setHasDismissedContactsFeatureIntroduction } from '#renderer/shell/store/settings/settings.slice.ts'
import { AddressDetailDialog } from './detail/address-detail-dialog.tsx'
import { DeleteContactDialog } from './editing/confirm-dialog.tsx'
import { RenameContactDialog } from './editing/rename-contact-dialog.tsx'
import { ContactsPage } from './page/contacts-page.tsx'
import { useContactsPage } from './page/use-contacts-page.ts'

const ignore = () => {}
const payee = '0x1111111111111111111111111111111111111111'
const device = { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' }
const deviceCredentials = { groupHandle: 'aa', hmacProof: 'bb' }

function createGalleryStore(isIntroduced: boolean, names: string[]) {
  const store = createStore()
  store.dispatch(setHasDismissedContactsFeatureIntroduction(isIntroduced))
  for (const name of names)
    store.dispatch(addContact({ id: name, name, addresses: [], isMe: false }))
  const networks = ['ethereum', 'polygon', 'base', 'optimism', 'arbitrum', 'bsc', 'ethereum']
  networks.forEach((currencyId, index) => {
    const label = `Wallet ${index + 1}`
    const address = { id: label, currencyId, label, address: payee, device }
    store.dispatch(addAddress({ contactId: 'Ann Lee', deviceCredentials, address }))
  })
  return store
}

const fewNames = ['Ann Lee', 'Bob', 'Carol de Vries of the long name', '42']
const manyNames = ['Ann Lee', ...Array.from({ length: 999 }, (_, index) => `Payee ${1001 + index}`)]

function Surroundings({
  isIntroduced = true,
  names = fewNames,
  children,
}: {
  isIntroduced?: boolean
  names?: string[]
  children: ReactNode
}) {
  const [store] = useState(() => createGalleryStore(isIntroduced, names))
  return <Provider store={store}>{children}</Provider>
}

const Page = () => <ContactsPage {...useContactsPage()} />

export const WholePage = () => (
  <Surroundings>
    <div className="h-[560px]">
      <Page />
    </div>
  </Surroundings>
)

export const ManyContacts = () => (
  <Surroundings names={manyNames}>
    <div className="h-[560px]">
      <Page />
    </div>
  </Surroundings>
)

export const FirstVisit = () => (
  <Surroundings isIntroduced={false}>
    <Page />
  </Surroundings>
)

export const OneAddress = () => (
  <AddressDetailDialog
    isOpen
    contactName="Ann Lee"
    network={{ networkId: 'ethereum', networkName: 'Ethereum' }}
    row={{
      addressId: '1',
      label: 'Wallet',
      address: payee,
      currencyId: 'ethereum',
      intent: { type: 'open-address-detail', contactId: ME_CONTACT_ID, addressId: '1' },
    }}
    canSend
    canEdit
    canDelete
    onClose={ignore}
    onSend={ignore}
    onEdit={ignore}
    onDelete={ignore}
  />
)

export const Rename = () => (
  <RenameContactDialog
    isOpen
    isConfirmEnabled={false}
    isSaving={false}
    draftName="bob "
    invalidNameError="DuplicateContactNameError"
    isDeviceRequired
    onClose={ignore}
    onDraftNameChange={ignore}
    onConfirm={ignore}
  />
)

export const Deletion = () => (
  <DeleteContactDialog isOpen isDeleting={false} onConfirm={ignore} onCancel={ignore} />
)

export const WrongDevice = () => (
  <SignerMismatchDialog isOpen onConnectDifferentDevice={ignore} onCancel={ignore} />
)

const IntentView = createContactsIntentView('rename-contact', 'osVersionTooLow')
const error = new Error()

export const OnTheDevice = () => (
  <div className="grid grid-cols-3 gap-24">
    <IntentView onClose={ignore} />
    <IntentView
      onClose={ignore}
      jobState={{
        type: 'awaiting-device-confirmation',
        deviceModelId: 'pelloB',
        deviceName: 'Ada’s device',
      }}
    />
    <IntentView onClose={ignore} jobState={{ type: 'device-rejected', error, retry: ignore }} />
    <IntentView onClose={ignore} jobState={{ type: 'existing-group-verification-failed', error }} />
    <IntentView onClose={ignore} jobState={{ type: 'invalid-input', error }} />
    <IntentView onClose={ignore} jobState={{ type: 'app-version-too-low', error }} />
    <IntentView onClose={ignore} jobState={{ type: 'failed', error }} />
  </div>
)
