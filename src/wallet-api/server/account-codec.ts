import { BigNumber } from '#core/amounts/big-number.ts'
import type { RawWalletApiAccount, WalletApiAccount } from '../types/wallet-api-account.ts'

export function serializeWalletApiAccount(account: WalletApiAccount): RawWalletApiAccount {
  const { balance, spendableBalance, lastSyncDate, ...rest } = account
  return {
    ...rest,
    balance: balance.toFixed(),
    spendableBalance: spendableBalance.toFixed(),
    lastSyncDate: lastSyncDate.toISOString(),
  }
}

export function deserializeWalletApiAccount(raw: RawWalletApiAccount): WalletApiAccount {
  return {
    ...raw,
    balance: new BigNumber(raw.balance),
    spendableBalance: new BigNumber(raw.spendableBalance),
    lastSyncDate: new Date(raw.lastSyncDate),
  }
}
