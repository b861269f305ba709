// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { defaultMeContact } from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { buildContactDetailViewModel } from './contact-detail.ts'
import { matchesContactNetwork, networkIdResolver } from './contact-network.ts'
import {
  buildContactsListViewModel,
  buildContactsSearchViewModel,
  type ContactsSearchViewModel,
} from './contacts-list.ts'
import { useContactsMutationGate } from './sync-gate.ts'

const contact = (name: string): Contact => ({ id: name, name, isMe: false, addresses: [] })
const me = defaultMeContact

function outline(model: ContactsSearchViewModel | ReturnType<typeof buildContactsListViewModel>) {
  if (model.displayMode === 'empty') return model.displayMode
  const sections = model.sections.map(({ title, data }) => `${title}: ${data.map(one => one.name)}`)
  return [...(model.me ? ['me'] : []), ...sections]
}

test('contacts are listed by initial, and found by any part of their name', () => {
  const contacts = [me, ...['bob', 'Zoe', 'Bea', '7 Seas'].map(contact)]
  const search = (query: string, list = contacts) =>
    outline(buildContactsSearchViewModel(me, list, query, ({ name }) => `${name} (you)`))
  const all = ['me', ': 7 Seas', 'B: Bea,bob', 'Z: Zoe']
  expect(outline(buildContactsListViewModel(me, contacts))).toEqual(all)
  expect(outline(buildContactsListViewModel(me, [me]))).toEqual('empty')
  expect(search('  ')).toEqual(all)
  expect(search(' ', [me])).toEqual(['me'])
  expect(search('E')).toEqual(['me', ': 7 Seas', 'B: Bea', 'Z: Zoe'])
  expect(search('(YOU')).toEqual(['me'])
  expect(search('nobody')).toBe('empty')
})

test('the addresses of a contact stand under their networks, unknown ones last', () => {
  const address = (id: string, currencyId: string, label = id) => ({
    id,
    currencyId,
    label,
    address: '0x',
    device: { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' },
  })
  const addresses = [
    address('1', 'unheard-of'),
    address('2', 'polygon'),
    address('3', 'ethereum/erc20/usd_coin', 'B'),
    address('4', 'ethereum', 'A'),
  ]
  const ann = { ...contact('Ann'), addresses }
  const groupsOf = (order?: string[]) =>
    buildContactDetailViewModel(ann, networkIdResolver, order).addressGroups.map(
      ({ networkName, rows }) => `${networkName}: ${rows.map(({ addressId }) => addressId)}`,
    )
  expect(groupsOf(['polygon', 'ethereum'])).toEqual(['Polygon: 2', 'Ethereum: 4,3', '1: 1'])
  expect(groupsOf(['ethereum'])[0]).toBe('Ethereum: 4,3')

  const onEthereum = addresses.filter(({ currencyId }) =>
    matchesContactNetwork(currencyId, ({ family }) => family === 'evm'),
  )
  expect(onEthereum.map(({ id }) => id)).toEqual(['2', '3', '4'])
})

test('a change waits until the wallet sync is set up, and is then made once', () => {
  const { result } = renderHook(() => useContactsMutationGate<string>())
  type Status = Parameters<typeof result.current.requestMutation>[1]
  const run = <Answer>(read: () => Answer) => {
    const answers: Answer[] = []
    act(() => void answers.push(read()))
    return answers[0]
  }
  const ask = (status: Status) => run(() => result.current.requestMutation('add', status).status)
  const consume = () => run(() => result.current.consumePendingIntent('ready'))
  expect([ask('checking'), ask('ready'), consume()]).toEqual(['checking', 'allowed', undefined])
  expect([ask('inactive'), result.current.pendingIntent]).toEqual(['blocked', 'add'])
  expect([consume(), consume()]).toEqual(['add', undefined])
  expect([ask('inactive'), ask('unavailable'), consume()]).toEqual([
    'blocked',
    'blocked',
    undefined,
  ])
})
