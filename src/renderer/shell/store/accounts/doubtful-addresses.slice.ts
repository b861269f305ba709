import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { Account } from '#core/model/account.ts'
import type { AppThunk, RendererState } from '../renderer-state.ts'
import type { StoredPart } from '../stored-part.ts'
import { accountsSelector, syncedAccountsSelector } from './account-selectors.ts'

declare module '../renderer-state.ts' {
  interface RendererState {
    doubtfulAddresses: DoubtfulAddressesState
  }
}

type DoubtfulAddressesState = {
  /**
   * Of the accounts, and of their addresses. The texts themselves would tell too much: without a
   * password this is stored in the clear.
   */
  accountAliases: string[]
  /** Likewise, of what the device has confirmed beside the other recovery phrases that were known then. */
  confirmed: string[]
}

const initialState: DoubtfulAddressesState = { accountAliases: [], confirmed: [] }

type Asked = Pick<Account, 'id' | 'freshAddress'>

/** The next address of an account is no better, and accounts on several networks may share one. */
const listAliases = ({ id, freshAddress }: Asked, otherSeeds: string[] = []) =>
  [id, freshAddress].map(text => getAccountAlias([text, ...otherSeeds].join()))

/**
 * Addresses that nobody may pass on before the device has confirmed them: it has refused to, or it has
 * got a new recovery phrase. Then the wallet may show somebody else's, or one whose keys are gone.
 */
export const doubtfulAddresses = createSlice({
  name: 'doubtfulAddresses',
  initialState,
  reducers: {
    doubtAddresses: (state, { payload }: PayloadAction<Asked[]>) => ({
      ...state,
      accountAliases: join(
        state.accountAliases,
        payload.flatMap(account => listAliases(account)),
      ),
    }),
    markAddressConfirmed: (
      { accountAliases, confirmed },
      { payload }: PayloadAction<{ account: Asked; otherSeeds: string[] }>,
    ) => ({
      accountAliases: accountAliases.filter(alias => !listAliases(payload.account).includes(alias)),
      confirmed: join(confirmed, listAliases(payload.account, payload.otherSeeds)),
    }),
    importDoubtfulAddresses: (_state, { payload }: PayloadAction<DoubtfulAddressesState>) =>
      payload,
  },
})
const { markAddressConfirmed, importDoubtfulAddresses } = doubtfulAddresses.actions
export const { doubtAddresses } = doubtfulAddresses.actions

const join = (...lists: string[][]) => [...new Set(lists.flat())]

export function doubtAllAddresses(): AppThunk {
  return (dispatch, getState) => void dispatch(doubtAddresses(accountsSelector(getState())))
}

export function confirmAddress(account: Account): AppThunk {
  return (dispatch, getState) => {
    const { id, freshAddress } = account
    const otherSeeds = listOtherSeeds(getState(), account)
    dispatch(markAddressConfirmed({ account: { id, freshAddress }, otherSeeds }))
  }
}

export function isAddressDoubtful(state: RendererState, account: Account): boolean {
  const { accountAliases, confirmed } = state.doubtfulAddresses
  if (listAliases(account).some(alias => accountAliases.includes(alias))) return true
  const otherSeeds = listOtherSeeds(state, account)
  const isConfirmed = () =>
    listAliases(account, otherSeeds).some(alias => confirmed.includes(alias))
  return otherSeeds.length > 0 && !isConfirmed()
}

/** Which of several recovery phrases the user still has, the wallet cannot know. */
function listOtherSeeds(state: RendererState, account: Account): string[] {
  const others = syncedAccountsSelector(state).filter(
    one => one.seedIdentifier !== account.seedIdentifier && getRoot(one) === getRoot(account),
  )
  return [...new Set(others.map(({ seedIdentifier }) => seedIdentifier))].sort()
}

/** What a recovery phrase has here identifies it, on all networks with the same keys. */
const getRoot = ({ currency, derivationMode }: Account) =>
  `${currency.family} ${getAccountPath(currency, derivationMode, 0)}`

export const storedDoubtfulAddresses: StoredPart<Partial<DoubtfulAddressesState>> = {
  keyPath: 'refusedAddresses',
  select: state => state.doubtfulAddresses,
  restore: ({ accountAliases, confirmed = [] }) =>
    Array.isArray(accountAliases) && Array.isArray(confirmed)
      ? importDoubtfulAddresses({ accountAliases, confirmed })
      : undefined,
}
