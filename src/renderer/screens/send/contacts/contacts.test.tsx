// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { Dialog } from '#design/norva/surfaces/dialog/dialog.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { FlowAt } from '../entry/flow-at.tsx'
import { SendContactsContext } from '../flow/contacts/send-contacts.ts'
import { AddContactStep } from './add-contact-choice-step.tsx'
import { AddNewContactStep } from './add-new-contact-step.tsx'
import { AddToExistingContactStep } from './add-to-existing-contact-step.tsx'
import type { AddressBook } from './address-book.ts'
import { makeFakeAddressBook } from './fake-address-book.tsx'

supplyFakeHost()
afterEach(cleanup)

const contacts = [
  { id: 'me', name: 'Me', isMe: true },
  { id: 'ann', name: 'Ann' },
]
const address = 'rShop'
const calls = { onClose: vi.fn(), goToStep: vi.fn(), setRecipient: vi.fn() }

function draw(Step: ComponentType, members?: Partial<AddressBook>) {
  const addressBook = makeFakeAddressBook(contacts, members)
  render(
    <SceneSurroundings scheme="light">
      <SendContactsContext value={{ isEnabled: true, contacts, addressBook }}>
        <FlowAt step="ADD_CONTACT" recipient={{ address }} {...calls}>
          <Dialog open>
            <Step />
          </Dialog>
        </FlowAt>
      </SendContactsContext>
    </SceneSurroundings>,
  )
}
const click = (text: string) => fireEvent.click(screen.getByText(text))

it('offers wallet sync once, and closes the flow for it', () => {
  const entryPoint = {
    ...makeFakeAddressBook(contacts).useSyncEntryPoint(),
    shouldDisplayEntryPoint: true,
    openDrawer: vi.fn(() => expect(calls.onClose).toHaveBeenCalledOnce()),
  }
  draw(AddContactStep, { useSyncEntryPoint: () => entryPoint })
  click('Turn on wallet sync')
  expect(entryPoint.openDrawer).toHaveBeenCalledOnce()

  click('Later')
  click('New contact')
  expect(calls.goToStep).toHaveBeenLastCalledWith('ADD_NEW_CONTACT')
})

it.each<[string, ComponentType, () => void, string]>([
  [
    'a new contact',
    AddNewContactStep,
    () => {
      fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Bob' } })
      click('Add contact')
    },
    'contact-Bob',
  ],
  ['a contact', AddToExistingContactStep, () => click('Ann'), 'ann'],
  ['oneself', AddToExistingContactStep, () => click('Me (you)'), 'me'],
])('saves the address for %s, and comes back to the recipient', (_, Step, choose, contactId) => {
  draw(Step)
  choose()
  fireEvent.click(screen.getByText(/^Save for/))
  click('Registered')
  expect(calls.setRecipient).toHaveBeenLastCalledWith({ address, contactId })
  expect(calls.goToStep).toHaveBeenLastCalledWith('RECIPIENT')
})

it('says when nobody has the name', () => {
  draw(AddToExistingContactStep)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Zoe' } })
  expect(screen.getByText('No contact has this name')).toBeTruthy()
})
