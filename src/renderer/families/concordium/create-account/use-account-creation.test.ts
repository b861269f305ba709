// @vitest-environment jsdom
import { renderHook, waitFor } from '@testing-library/react'
import { PROPOSAL_EXPIRY_MESSAGE } from '@walletconnect/sign-client'
import { expect, it, vi } from 'vitest'
import { ConcordiumIdentityAppError } from '#coins/concordium/errors.ts'
import { concordiumFamily } from '#coins/concordium/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import { useAccountCreation } from './use-account-creation.ts'

const session = { isOpen: () => true }
const links = [
  {
    uri: 'first',
    approval: () => Promise.reject(new ConcordiumIdentityAppError(PROPOSAL_EXPIRY_MESSAGE)),
  },
  { uri: 'second', approval: async () => session },
]
const proposals = ['too late', 'in time']
vi.mock('#coins/concordium/onboarding/identity-app.ts', async importOriginal => ({
  ...(await importOriginal<object>()),
  pairIdentityApp: async () => links.shift(),
}))
vi.mock('#coins/concordium/onboarding/create-account.ts', () => ({
  proposeAccount: async () => proposals.shift(),
  signProposal: async () => '',
  openAccount: async (account: object, proposal: string) => {
    if (proposal === 'too late') throw new TransactionExpired()
    return account
  },
}))

registerCoinModules([concordiumFamily])

it('asks the identity app again when a link or a proposal has run out', async () => {
  const account = makeTestAccount('key', { currency: getCryptoCurrencyById('concordium') })
  const onOpened = vi.fn()
  const { result } = renderHook(() => useAccountCreation(account, onOpened))
  const sign = async (proposal: string) => {
    await waitFor(() => expect(result.current.step).toEqual({ id: 'sign', proposal }))
    result.current.sign('')
  }
  await sign('too late')
  await waitFor(() => expect(result.current.error?.name).toBe('TransactionExpired'))
  void result.current.retry()
  await sign('in time')
  await waitFor(() => expect(onOpened).toHaveBeenCalledWith(account))
})
