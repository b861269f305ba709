import { BigNumber } from '#core/amounts/big-number.ts'
import type { ZcashAccount } from '../account.ts'
import { getZcashConfig } from '../config.ts'
import type { ZcashTransferType } from '../transfer-type.ts'

const USUAL = 5000
const LOWERED = 1000
const LOWERED_FROM = 3_590_000
/** So that no node still asks for the higher fee. */
const MARGIN = 100

/** What each logical action of a transaction costs, in zatoshis. */
export function getMarginalFee({ currency, blockHeight }: ZcashAccount): BigNumber {
  if (currency.id === 'zcash_testnet') return new BigNumber(LOWERED)
  const configured = getZcashConfig(currency.id).zip2009?.mainnetHeight
  if (configured === null) return new BigNumber(USUAL)
  const height = Number.isFinite(configured) ? Number(configured) : LOWERED_FROM
  const isLowered = blockHeight + 1 >= Math.max(height, LOWERED_FROM) + MARGIN
  return new BigNumber(isLowered ? LOWERED : USUAL)
}

/** The first two actions are paid for in any case. */
const GRACE_ACTIONS = 2

export const getMinimumFee = (marginalFee: BigNumber) => marginalFee.times(GRACE_ACTIONS)

type Counts = {
  spends?: number
  outputs?: number
  transparentInputs?: number
  transparentOutputs?: number
}

/** An action of the shielded pool holds one spend and one output; there are two of them at least. */
const LEAST_SHIELDED_ACTIONS = 2

/** What nodes and miners expect (ZIP 317). */
export function conventionalFee(
  { spends = 0, outputs = 0, transparentInputs = 0, transparentOutputs = 0 }: Counts,
  marginalFee: BigNumber,
): BigNumber {
  const shielded = Math.max(spends, outputs)
  const actions =
    Math.max(transparentInputs, transparentOutputs) +
    (shielded > 0 ? Math.max(shielded, LEAST_SHIELDED_ACTIONS) : 0)
  return marginalFee.times(Math.max(actions, GRACE_ACTIONS))
}

/** Of payments out of the transparent balance. */
export function transparentTransferFee(
  inputs: number,
  outputs: number,
  transferType: ZcashTransferType,
  marginalFee: BigNumber,
): BigNumber {
  const place = transferType === 'transparent-to-shielded' ? 'outputs' : 'transparentOutputs'
  return conventionalFee({ transparentInputs: inputs, [place]: outputs }, marginalFee)
}

/** Of payments out of the private balance, to which the change comes back. */
export function shieldedTransferFee(
  notes: number,
  hasChange: boolean,
  transferType: ZcashTransferType,
  marginalFee: BigNumber,
): BigNumber {
  const change = hasChange ? 1 : 0
  const outputs =
    transferType === 'shielded-to-transparent'
      ? { outputs: change, transparentOutputs: 1 }
      : { outputs: change + 1 }
  return conventionalFee({ spends: notes, ...outputs }, marginalFee)
}
