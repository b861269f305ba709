import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { v5 as uuidV5 } from 'uuid'

/** An account by nothing but what the chain knows it by. */
export type AccountDescriptor = {
  purpose: 'account'
  version: '2'
  /** The currency id. */
  network: string
  path: string
} & ({ type: 'utxo'; xpub: string } | { type: 'address'; address: string })

export type AccountEntry = {
  descriptor: AccountDescriptor
  /** The id of the same account in the older model. */
  legacyId?: string
}

const initialState: Record<string, AccountEntry> = {}

export const accountEntries = createSlice({
  name: 'accountEntries',
  initialState,
  reducers: {
    setAccountEntries: (_, { payload }: PayloadAction<AccountEntry[]>) =>
      Object.fromEntries(payload.map(entry => [getAccountUUID(entry.descriptor), entry])),
  },
})

export const { setAccountEntries } = accountEntries.actions

const NAMESPACE = 'd1a3c6b4-0f0b-4c58-8d0a-6a5e2f7c9b13'

/** The same for every way of writing one account. */
export function getAccountUUID(descriptor: AccountDescriptor): string {
  const { purpose, version, type, network, path } = descriptor
  const key = descriptor.type === 'utxo' ? descriptor.xpub : normalizeAddress(descriptor.address)
  const name = [purpose, version, type, network.toLowerCase(), key, path.replace(/['H]/g, 'h')]
  return uuidV5(name.join(':'), NAMESPACE)
}

/** The capitals of a hexadecimal address are only a checksum. */
function normalizeAddress(address: string): string {
  return /^0x/i.test(address) ? address.toLowerCase() : address
}
