import { describe, expect, it } from 'vitest'
import * as coinErrors from './coin-errors.ts'
import * as deviceErrors from './device-errors.ts'
import { errorForStatus } from './transport-status.ts'
import { AddressesSanctionedError, toTransactionBroadcastError } from './wallet-errors.ts'

it('names every error as the code does, because screens translate by name', () => {
  for (const [name, Kind] of Object.entries({ ...coinErrors, ...deviceErrors })) {
    expect(new Kind()).toMatchObject({ name, message: name })
  }
  expect(new AddressesSanctionedError()).toMatchObject({
    name: 'AddressesSanctionedError',
    addresses: [],
  })
})

it.each([
  [0x6d02, 'TransportStatusError', 'UNKNOWN_APDU', 'Taliso device: UNKNOWN_APDU (0x6d02)'],
  [0x6d00, 'TransportStatusError', 'INS_NOT_SUPPORTED', /\(0x6d00\)$/],
  [0x0123, 'TransportStatusError', 'UNKNOWN_ERROR', /\(0x0123\)$/],
  [0x5515, 'LockedDeviceError', undefined, 'LockedDeviceError'],
])('turns status %i into a %s', (status, name, statusText, message) => {
  const error = errorForStatus(status)
  expect(error).toMatchObject(statusText ? { name, statusText, statusCode: status } : { name })
  expect(error.message).toMatch(message)
})

describe('a refused broadcast', () => {
  const urls = {
    faq: 'faq',
    txBroadcastErrors: { badTxns: 'bad', blobsLimit: 'blobs', txnMempoolConflict: 'conflict' },
  }

  it.each([
    ['code -25: Missing inputs', 'bad'],
    ['-25: bad-txns-inputs-missingorspent', 'bad'],
    ['txn-mempool-conflict', 'conflict'],
    ['anything', 'faq'],
  ])('with the words %j leads to the page %j', (message, url) => {
    const fields = { coin: 'BTC', network: 'Bitcoin' }
    const error = toTransactionBroadcastError(new Error(message), urls, fields)
    expect(error).toMatchObject({ name: 'TransactionBroadcastError', message, url, ...fields })
  })
})
