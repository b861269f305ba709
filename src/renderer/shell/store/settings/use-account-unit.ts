import type { Unit } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAppSelector } from '../use-store.ts'
import { accountUnitSelector } from './currency-settings.ts'

export function useAccountUnit(account: AccountLike): Unit {
  return useAppSelector(state => accountUnitSelector(state, account))
}

export function useMaybeAccountUnit(account: AccountLike | null | undefined): Unit | undefined {
  return useAppSelector(state => (account ? accountUnitSelector(state, account) : undefined))
}
