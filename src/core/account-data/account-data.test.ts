import { createHash } from 'node:crypto'
import { expect, it } from 'vitest'
import {
  accountData,
  accountDataFailed,
  accountDataReceived,
  accountDataRequested,
  selectAccountData,
} from './account-data.ts'
import { type AccountDescriptor, getAccountUUID } from './account-entries.ts'

it('gives one UUID of version 5 for all ways of writing an account', () => {
  const descriptor: AccountDescriptor = {
    purpose: 'account',
    version: '2',
    type: 'address',
    network: 'ethereum',
    path: '44h/60h/0h/0/0',
    address: '0xab',
  }
  const uuid = getAccountUUID(descriptor)
  const other = { network: 'Ethereum', path: "44'/60'/0'/0/0", address: '0xAB' }
  expect(getAccountUUID({ ...descriptor, ...other })).toBe(uuid)
  expect(getAccountUUID({ ...descriptor, path: '44h/60h/1h/0/0' })).not.toBe(uuid)

  // RFC 9562: the first 16 bytes of SHA-1, with the version and the variant written over them.
  const namespace = 'd1a3c6b4-0f0b-4c58-8d0a-6a5e2f7c9b13'.replaceAll('-', '')
  const hash = createHash('sha1')
    .update(namespace, 'hex')
    .update('account:2:address:ethereum:0xab:44h/60h/0h/0/0')
    .digest('hex')
  const variant = ((Number.parseInt(hash.charAt(16), 16) & 0b0011) | 0b1000).toString(16)
  const expected = `${hash.slice(0, 12)}5${hash.slice(13, 16)}${variant}${hash.slice(17, 32)}`
  expect(uuid.replaceAll('-', '')).toBe(expected)
})

it('takes only the answer to the latest request', () => {
  const target = { kind: 'balance', accountUUID: 'uuid' }
  const request = (requestId: string, queryKey: string) =>
    accountDataRequested({ ...target, requestId, queryKey, append: false })
  const answer = (requestId: string, readAt: number) =>
    accountDataReceived({ ...target, requestId, data: 1, sourceId: 'a', append: false, readAt })
  const read = (...actions: Parameters<typeof accountData.reducer>[1][]) =>
    selectAccountData(
      { accountData: actions.reduce(accountData.reducer, accountData.getInitialState()) },
      target.kind,
      target.accountUUID,
    )

  const error = { name: 'NetworkDown', message: 'offline' }
  expect(read(request('1', 'x'), request('2', 'y'), answer('1', 5))).toEqual({
    request: { id: '2', queryKey: 'y', append: false },
  })
  expect(read(request('1', 'x'), request('2', 'y'), answer('2', 6), answer('1', 5))).toEqual({
    queryKey: 'y',
    readAt: 6,
    sourceId: 'a',
  })
  expect(read(request('1', 'x'), accountDataFailed({ ...target, requestId: '1', error }))).toEqual({
    error,
  })
})

it.each(['__proto__', 'constructor'])('refuses the kind %s', kind => {
  const request = { kind, accountUUID: 'polluted', requestId: '1', queryKey: '', append: false }
  const state = accountData.reducer(undefined, accountDataRequested(request))
  expect(state).toEqual({})
  expect({}).not.toHaveProperty('polluted')
})
