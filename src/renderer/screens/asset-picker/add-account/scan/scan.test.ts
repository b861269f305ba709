import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { updateSelectionAfterDiscovery } from './discovered-selection.ts'
import { findWarningReason, sortFoundAccounts } from './found-accounts.ts'
import { toShownFailure } from './scan-failure.ts'

const account = (name: string) => makeTestAccount(name, { id: name, used: !name.startsWith('new') })

it.each([
  ['only new ones: all of them', ['new1', 'new2'], [], ['new1', 'new2']],
  ['a used one is added to the choice', ['a', 'b'], [], ['b']],
  ['a new one beside used ones waits', ['a', 'new1'], ['a'], ['a']],
  ['one that the wallet has is no candidate', ['a', 'known'], [], ['a']],
  ['the same one again counts once', ['a', 'b', 'a'], ['a'], ['a', 'b']],
])('%s', (_, found, selected, expected) => {
  const ids = updateSelectionAfterDiscovery(
    found.map(account),
    [account('known')],
    selected,
    ({ used }) => !used,
  )
  expect(ids).toEqual(expected)
})

it.each([
  [['a'], [], undefined],
  [['new1'], [], undefined],
  [['a', 'new1'], ['a', 'new1'], 'ALREADY_EMPTY_ACCOUNT'],
  [['a'], ['a'], 'NO_ACCOUNTS_ADDED'],
  [[], ['a'], 'NO_ASSOCIATED_ACCOUNTS'],
])('found %j beside %j: %s', (found, existing, reason) => {
  const accounts = {
    scannedAccounts: found.map(account),
    existingAccounts: existing.map(account),
  }
  expect(findWarningReason(sortFoundAccounts({ ...accounts, scanning: false }))).toBe(reason)
})

it.each([
  [Object.assign(new Error('no route'), { _tag: 'NETWORK_ERROR' }), 'NetworkDown'],
  [new Error('Server Response 503: try later'), 'TalisoAPI5xx'],
  [new Error('server response 404'), 'UnexpectedHttpAnswer'],
])('tells a fault of the network by its looks: %s', (error, name) => {
  expect(toShownFailure(error).name).toBe(name)
})
