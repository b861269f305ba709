import { expect, test } from 'vitest'
import { defaultMeContact } from '#packages/contacts/entity-contact/contacts.slice.ts'
import { filterContactOperations, type HistoryRow, listPayContacts } from './pay-contacts.ts'

const device = { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' }
const contact = (name: string, ...places: [currencyId: string, address: string][]) => ({
  id: name,
  name,
  isMe: false,
  addresses: places.map(([currencyId, address]) => ({
    id: `${currencyId} ${address}`,
    currencyId,
    label: 'Main',
    address,
    device,
  })),
})
const row = (
  type: 'IN' | 'OUT' | 'FEES',
  currencyId: string,
  other: string,
  day: number,
): HistoryRow => ({
  currency: { id: currencyId },
  operation: {
    type,
    date: new Date(2026, 0, day),
    senders: [type === 'IN' ? other : '0xME'],
    recipients: [type === 'IN' ? '0xME' : other],
  },
})

test('whom the user paid last comes first, in whatever coin and however the address is written', () => {
  const contacts = [
    defaultMeContact,
    contact('never'),
    contact('once', ['ethereum', '0xAb'], ['polygon', '0xAb']),
    contact('payer', ['ethereum', '0xCd']),
    contact('lately', ['ethereum/erc20/usd__coin', '0xEf'], ['solana', 'Ef']),
  ]
  const history = [
    row('OUT', 'ethereum/erc20/usd__coin', ' 0xaB', 3),
    row('IN', 'polygon', '0xab', 9),
    row('OUT', 'base', '0xAb', 9),
    row('FEES', 'ethereum', '0xAb', 9),
    row('IN', 'ethereum', '0xCD', 9),
    row('OUT', 'ethereum', '0xEF', 4),
    row('OUT', 'solana', 'EF', 9),
  ]
  const rows = listPayContacts(contacts, history)
  expect(
    rows.map(({ contact, transactionCount }) => `${contact.name} ${transactionCount}`),
  ).toEqual([
    'lately 1',
    'once 2',
    // The newest contact first.
    'payer 1',
    'never 0',
  ])
  for (const { contact, transactionCount } of rows)
    expect(filterContactOperations(contact, history)).toHaveLength(transactionCount)
})
