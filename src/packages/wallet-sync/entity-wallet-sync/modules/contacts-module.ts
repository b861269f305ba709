import { type ContactEntry, drawContacts } from '../contacts/contact-entries.ts'
import {
  type ContactsDistantState,
  contactsDistantSchema,
  contactsToDistant,
  readDistantContacts,
} from '../contacts/contacts-payload.ts'
import { type Edits, joinEdits } from '../edits.ts'
import type { WalletSyncDataModule } from './data-module.ts'

export const contactsModule: WalletSyncDataModule<Edits<ContactEntry>, ContactsDistantState> = {
  schema: contactsDistantSchema,
  diffLocalToDistant(local, distant) {
    // What an older version changed in it was taken over when it came.
    const theirs = distant?.edits ?? {}
    const edits = joinEdits(theirs, local)
    if (distant && edits === theirs) return { hasChanges: false, nextState: distant }
    const nextState = contactsToDistant(drawContacts(edits))
    if (!nextState) throw new Error('The contacts are not as they should be')
    return { hasChanges: true, nextState: { ...distant, ...nextState, edits } }
  },
  async resolveIncrementalUpdate(local, latest, incoming) {
    const update = joinEdits(local, readDistantContacts(incoming, latest, local))
    return update === local ? { hasChanges: false } : { hasChanges: true, update }
  },
  applyUpdate: joinEdits,
}
