import { DEFAULT_SOLANA_FEE } from '../default-fee.ts'

/** Ending a stake and withdrawing it are two transactions. */
const TRANSACTIONS_TO_LEAVE = 2n

/** Lamports that stay in the account, so that its stakes can still be taken back. */
export function getStakingReserve(stakeAccounts: number): bigint {
  return BigInt(stakeAccounts) * TRANSACTIONS_TO_LEAVE * DEFAULT_SOLANA_FEE
}
