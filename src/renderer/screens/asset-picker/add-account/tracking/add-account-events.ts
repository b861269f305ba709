export const ADD_ACCOUNT_FLOW_NAME = 'Add account'

export const ADD_ACCOUNT_EVENTS = {
  ACCOUNT_ADDED: 'account_added',
  ADD_ACCOUNT_ACCOUNT_CLICKED: 'account_clicked',
  ADD_ACCOUNT_BUTTON_CLICKED: 'button_clicked',
  ADD_ACCOUNTS_SUCCESS: 'add account success',
  CANT_ADD_NEW_ACCOUNT: 'cant add new account',
  DEVICE_CONNECTION: 'device connection',
  EDIT_NAME_ACTIONS: 'add account edit name actions',
  FUND_ACCOUNT_DRAWER_LIST: 'fund account drawer list',
  FUNDING_ACTIONS: 'add account funding actions',
  LOOKING_FOR_ACCOUNTS: 'looking for accounts',
  SELECT_ACCOUNT_TO_ADD: 'select account to add',
} as const
export type AddAccountEvent = (typeof ADD_ACCOUNT_EVENTS)[keyof typeof ADD_ACCOUNT_EVENTS]

export const ADD_ACCOUNT_PAGES = {
  ADD_ACCOUNTS_SUCCESS: 'add account success',
  CANT_ADD_NEW_ACCOUNT: 'cant add new account',
  DEVICE_CONNECTION: 'device connection',
  EDIT_ACCOUNT_NAME_ACTIONS: 'add account edit name actions',
  FUND_ACCOUNT_DRAWER_LIST: 'fund account drawer list',
  FUNDING_ACTIONS: 'add account funding actions',
  LOOKING_FOR_ACCOUNTS: 'looking for accounts',
  SELECT_ACCOUNT_TO_ADD: 'select account to add',
} as const
export type AddAccountPage = (typeof ADD_ACCOUNT_PAGES)[keyof typeof ADD_ACCOUNT_PAGES]
