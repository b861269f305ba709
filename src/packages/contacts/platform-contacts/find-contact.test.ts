import { expect, it } from 'vitest'
import { findContactForAddress, type SendContact } from './find-contact.ts'

const contact = (id: string, ...addresses: [currencyId: string, address: string][]) => ({
  id,
  name: id,
  isMe: id === 'me',
  addresses: addresses.map(([currencyId, address], index) => ({
    id: `${id}${index}`,
    currencyId,
    address,
    label: '',
  })),
})
const contacts: SendContact[] = [
  contact('me', ['ethereum', '0xAbc'], ['ripple', 'rShared']),
  contact('Ann', ['ethereum/erc20/usd', '0xAnn'], ['ripple', 'rShared'], ['bitcoin', 'bc1A']),
  contact('Bob', ['bitcoin', 'bc1B'], ['bitcoin', 'bc1C']),
  contact('Bob ', ['bitcoin', 'bc1D'], ['bitcoin', ' bc1D']),
]

type Rest = [resolved?: string, options?: Parameters<typeof findContactForAddress>[4]]

it.each<[string, string, string, Rest, string | undefined]>([
  ['hexadecimal letters in either case', ' 0xaBC', 'ethereum', [], '0xAbc'],
  ['others only as they are', 'bc1a', 'bitcoin', [], undefined],
  ['a token’s address for the coin of its network', '0xann', 'ethereum', [], '0xAnn'],
  ['no address of another network', '0xabc', 'polygon', [], undefined],
  ['what a name stands for', 'ann.eth', 'ethereum', ['0xann'], '0xAnn'],
  ['no names unless asked', 'ann', 'bitcoin', [], undefined],
  ['a name with one address there', ' ANN', 'bitcoin', [undefined, { matchName: true }], 'bc1A'],
  ['not a name with a choice', 'bob', 'bitcoin', [undefined, { matchName: true }], 'bc1D'],
])('finds %s', (_, text, currencyId, [resolved, options], address) => {
  const match = findContactForAddress(contacts, text, currencyId, resolved, options)
  expect(match?.address).toBe(address)
})

it('takes the user for themselves only when nobody else fits, or when they were chosen', () => {
  const find = (preferredContactId?: string) =>
    findContactForAddress(contacts, 'rShared', 'ripple', undefined, { preferredContactId })
  expect(find()?.contactId).toBe('Ann')
  expect(find('me')).toMatchObject({ contactId: 'me', isMe: true })
})
