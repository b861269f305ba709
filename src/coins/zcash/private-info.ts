import { BigNumber } from '#core/amounts/big-number.ts'

/** What the account's viewing key has shown of it. Amounts are in zatoshis. */
export type ZcashPrivateInfo = {
  orchardBalance: BigNumber
  saplingBalance: BigNumber
  ironwoodBalance: BigNumber
  /** Reads all private payments of the account, and spends none. */
  ufvk: string | null
  shieldedAddress: string | null
  syncState: 'disabled' | 'ready' | 'running' | 'stopped' | 'complete'
  /** In percent. */
  progress: number
  estimatedTimeRemaining: { hours: number; minutes: number }
  /** Nothing older is looked for: "YYYY-MM-DD". */
  birthday: string
  lastSyncTimestamp: number | null
  lastProcessedBlock: number | null
  transactions: ZcashPrivateTransaction[]
  lastSyncError: { name: string; message: string } | null
}

export type ZcashPrivateTransaction = {
  id: string
  blockHeight: number
  blockHash: string
  /** In seconds. */
  timestamp: number
  fee: BigNumber
  /** What the transaction pays to transparent addresses. */
  transparentOut?: BigNumber
  hasTransparentInputs?: boolean
  decryptedData?: {
    orchard_outputs: ZcashDecryptedOutput[]
    sapling_outputs: ZcashDecryptedOutput[]
    ironwood_outputs?: ZcashDecryptedOutput[]
  }
}

export type ZcashDecryptedOutput = {
  amount: BigNumber
  memo: string
  /** "incoming", "outgoing", or "internal" for change and for what the account pays itself. */
  transfer_type: string
  nullifier?: string
  rho?: string
  rseed?: string
  cmx?: string
  position?: number
  /** The raw receiver, in hexadecimal. */
  recipient?: string
  isSpent?: boolean
}

/** On this day the wallet's shielded pool began. */
export const EARLIEST_BIRTHDAY = '2026-07-28'

export function createPrivateInfo(): ZcashPrivateInfo {
  return {
    orchardBalance: new BigNumber(0),
    saplingBalance: new BigNumber(0),
    ironwoodBalance: new BigNumber(0),
    ufvk: null,
    shieldedAddress: null,
    syncState: 'disabled',
    progress: 0,
    estimatedTimeRemaining: { hours: 0, minutes: 0 },
    birthday: EARLIEST_BIRTHDAY,
    lastSyncTimestamp: null,
    lastProcessedBlock: null,
    transactions: [],
    lastSyncError: null,
  }
}

export const pools = ['sapling', 'orchard', 'ironwood'] as const
export type ZcashPool = (typeof pools)[number]

export type PoolOutput = ZcashDecryptedOutput & { pool: ZcashPool }

export function listOutputs({ decryptedData }: ZcashPrivateTransaction): PoolOutput[] {
  return pools.flatMap(pool =>
    (decryptedData?.[`${pool}_outputs`] ?? []).map(output => ({ ...output, pool })),
  )
}

/** The account's own, whether somebody paid it or it came back as change. */
export function isOwnOutput({ transfer_type }: ZcashDecryptedOutput): boolean {
  return transfer_type !== 'outgoing'
}

export function getShieldedBalance(info: ZcashPrivateInfo | undefined): BigNumber {
  if (!info) return new BigNumber(0)
  return info.saplingBalance.plus(info.orchardBalance).plus(info.ironwoodBalance)
}
