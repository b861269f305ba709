// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { LinkingProvider } from '#core/browser/use-links.tsx'
import type { Account } from '#core/model/account.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import type { AccountSettingsAdapter } from './account-settings-adapter.ts'
import { AccountSettingsDialog } from './account-settings-dialog.tsx'

const adapter = {
  isNameEditDisabled: false,
  locale: 'en',
  getAccountName: () => 'My savings',
  getDerivationTag: () => undefined,
  renameAccount: vi.fn(),
  removeAccount: vi.fn(),
} satisfies AccountSettingsAdapter
const onClose = vi.fn()
const openExternal = vi.fn(async () => undefined)

const makeDialog = (
  account: Account,
  isOpen: boolean,
  changes?: Partial<AccountSettingsAdapter>,
) => (
  <I18nextProvider i18n={i18n}>
    <LinkingProvider linking={{ openExternal }}>
      <AccountSettingsDialog
        account={account}
        adapter={{ ...adapter, ...changes }}
        isOpen={isOpen}
        onClose={onClose}
      />
    </LinkingProvider>
  </I18nextProvider>
)
const open = (account = makeTestAccount('0x1'), changes?: Partial<AccountSettingsAdapter>) =>
  render(makeDialog(account, true, changes))
const press = (text: string) => fireEvent.click(screen.getByText(text))

beforeEach(() => vi.clearAllMocks())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it.each([
  { typed: '  Old   house ', stored: 'Old house' },
  { typed: ' My  savings ', stored: undefined },
  { typed: '   ', stored: undefined },
  { typed: 'Old house', isNameEditDisabled: true, stored: undefined },
  { typed: 'Old house', isComposing: true, stored: undefined },
])('typing "$typed" and Enter stores $stored', ({ typed, stored, isComposing, ...changes }) => {
  const account = makeTestAccount('0x1')
  open(account, changes)
  press('Name')
  const field = screen.getByLabelText('Account name')
  fireEvent.change(field, { target: { value: typed } })
  fireEvent.keyDown(field, { key: 'Enter', isComposing })
  expect(adapter.renameAccount.mock.calls).toEqual(stored ? [[account, stored]] : [])
  expect(onClose).toHaveBeenCalledTimes(stored ? 1 : 0)
})

it('starts at the menu again after a removal that the user thought better of', () => {
  const account = makeTestAccount('0x1')
  const { rerender } = open(account)
  press('Remove account')
  press('Cancel')
  expect(onClose).toHaveBeenCalled()
  rerender(makeDialog(account, false))
  rerender(makeDialog(account, true))
  press('Remove account')
  press('Remove account')
  expect(adapter.removeAccount).toHaveBeenCalledExactlyOnceWith(account)
})

it('opens the address in the explorer, where the currency has one', () => {
  const account = makeTestAccount('0x1')
  open(account)
  press('View in explorer')
  expect(openExternal).toHaveBeenCalledWith(expect.stringMatching(/^https:.*0x1$/))
  cleanup()
  open({ ...account, currency: { ...account.currency, explorerViews: [] } })
  expect(screen.queryByText('View in explorer')).toBeNull()
})

it('copies the logs and says so for two seconds after the last copy, unless the system refuses', async () => {
  vi.useFakeTimers()
  const writeText = vi.fn(async (_text: string) => undefined)
  Object.assign(navigator, { clipboard: { writeText } })
  open(makeTestAccount('0x1', { xpub: '', index: 3 }))
  press('Technical details')
  const copy = async (label: string, wait: number) => {
    await act(async () => press(label))
    await act(() => vi.advanceTimersByTimeAsync(wait))
  }
  await copy('Copy', 1500)
  await copy('Copied', 1500)
  expect(screen.queryByText('Copied')).not.toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(500))

  writeText.mockRejectedValueOnce(new Error('refused'))
  await copy('Copy', 0)
  expect(screen.queryByText('Copied')).toBeNull()
  expect(Object.keys(JSON.parse(writeText.mock.lastCall?.[0] ?? ''))).toEqual([
    'index',
    'freshAddressPath',
    'id',
    'blockHeight',
  ])
})
