import type { Account } from '#core/model/account.ts'
import { useAppSelector } from '../use-store.ts'
import { accountSelector } from './account-selectors.ts'

/** Dialogs are given the account as it was when they were opened. A sync, or the device, may tell more. */
export const useStoredAccount = (opened: Account): Account =>
  useAppSelector(state => accountSelector(state, opened.id)) ?? opened
