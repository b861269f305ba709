import type { BitcoinAccountRaw } from '#coins/bitcoin/account-raw.ts'
import { accountRawHooks as bitcoinHooks } from '#coins/bitcoin/engine/stored-wallet-account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { ZcashAccount } from './account.ts'
import {
  createPrivateInfo,
  type ZcashDecryptedOutput,
  type ZcashPrivateInfo,
  type ZcashPrivateTransaction,
} from './private-info.ts'

/** The same data with its amounts as text. */
type Stored<Value> = Value extends BigNumber
  ? string
  : Value extends (infer Item)[]
    ? Stored<Item>[]
    : Value extends object
      ? { [Name in keyof Value]: Stored<Value[Name]> }
      : Value

type ZcashAccountRaw = Parameters<typeof bitcoinHooks.assignFromAccountRaw>[0] & {
  privateInfo?: Partial<Stored<ZcashPrivateInfo>>
}

/** Accounts that the Bitcoin family stored have no private side yet, and load as they are. */
export const zcashAccountRawHooks: AccountRawHooks<ZcashAccount> = {
  assignToAccountRaw(account, raw) {
    bitcoinHooks.assignToAccountRaw(account, raw as BitcoinAccountRaw)
    const { privateInfo } = account
    if (privateInfo) (raw as ZcashAccountRaw).privateInfo = toStored(privateInfo)
  },
  assignFromAccountRaw(raw, account) {
    bitcoinHooks.assignFromAccountRaw(raw as BitcoinAccountRaw, account)
    const { privateInfo } = raw as ZcashAccountRaw
    if (privateInfo) account.privateInfo = fromStored(privateInfo)
  },
}

function toStored<Value>(value: Value): Stored<Value> {
  return JSON.parse(JSON.stringify(value))
}

function fromStored(raw: Partial<Stored<ZcashPrivateInfo>>): ZcashPrivateInfo {
  const blank = createPrivateInfo()
  const { syncState = blank.syncState, transactions = [] } = raw
  return {
    ...blank,
    ...raw,
    orchardBalance: new BigNumber(raw.orchardBalance ?? 0),
    saplingBalance: new BigNumber(raw.saplingBalance ?? 0),
    ironwoodBalance: new BigNumber(raw.ironwoodBalance ?? 0),
    syncState: syncState === 'running' ? endedWithTheWallet(raw) : syncState,
    transactions: transactions.map(readTransaction),
  }
}

/** Only who has never seen the end of a scan misses payments that were there before it began. */
const endedWithTheWallet = ({ lastSyncTimestamp }: Partial<Stored<ZcashPrivateInfo>>) =>
  lastSyncTimestamp ? 'complete' : 'stopped'

/** Also from the native library, which gives amounts as text, too. */
export function readTransaction(raw: Stored<ZcashPrivateTransaction>): ZcashPrivateTransaction {
  const { fee, transparentOut, decryptedData, ...plain } = raw
  return {
    ...plain,
    fee: new BigNumber(fee),
    ...(transparentOut !== undefined && { transparentOut: new BigNumber(transparentOut) }),
    ...(decryptedData && {
      decryptedData: {
        orchard_outputs: decryptedData.orchard_outputs.map(readOutput),
        sapling_outputs: decryptedData.sapling_outputs.map(readOutput),
        ironwood_outputs: decryptedData.ironwood_outputs?.map(readOutput),
      },
    }),
  }
}

function readOutput(raw: Stored<ZcashDecryptedOutput>): ZcashDecryptedOutput {
  return { ...raw, amount: new BigNumber(raw.amount) }
}
