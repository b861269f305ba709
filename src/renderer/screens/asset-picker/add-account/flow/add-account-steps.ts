export const ADD_ACCOUNT_STEP = {
  CONNECT_YOUR_DEVICE: 'CONNECT_YOUR_DEVICE',
  SCAN_ACCOUNTS: 'SCAN_ACCOUNTS',
  ACCOUNTS_ADDED: 'ACCOUNTS_ADDED',
  EDIT_ACCOUNT_NAME: 'EDIT_ACCOUNT_NAME',
  ACCOUNTS_WARNING: 'ACCOUNTS_WARNING',
  FUND_ACCOUNT: 'FUND_ACCOUNT',
  SELECT_ACCOUNT: 'SELECT_ACCOUNT',
} as const
export type AddAccountStep = keyof typeof ADD_ACCOUNT_STEP

/** Why a scan came to nothing. */
export const ADD_ACCOUNT_WARNING_REASON = {
  /** The last account is still unused: the next one would only be hidden behind it. */
  ALREADY_EMPTY_ACCOUNT: 'ALREADY_EMPTY_ACCOUNT',
  /** The chain has no account for the device's keys. */
  NO_ASSOCIATED_ACCOUNTS: 'NO_ASSOCIATED_ACCOUNTS',
  NO_ACCOUNTS_ADDED: 'NO_ACCOUNTS_ADDED',
} as const
export type AddAccountWarningReason = keyof typeof ADD_ACCOUNT_WARNING_REASON
