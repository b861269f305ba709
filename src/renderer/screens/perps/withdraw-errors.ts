import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'

type Facts = { status: number; code: string | undefined; minAmount?: BigNumber }

/** Why no money comes back from the exchange. */
export class WithdrawApiError extends Error {
  override name = 'WithdrawApiError'
  readonly status: number | undefined
  readonly code: string | undefined

  constructor(message = '', { status, code }: Partial<Facts> = {}) {
    super(message || 'WithdrawApiError')
    this.status = status
    this.code = code
  }
}

export class WithdrawMinimumAmountError extends WithdrawApiError {
  override name = 'WithdrawMinimumAmountError'
  /** In whole units. */
  readonly minAmount: BigNumber | undefined

  constructor(message: string, facts: Facts) {
    super(message, facts)
    this.minAmount = facts.minAmount
  }
}
export class WithdrawLowLiquidityError extends WithdrawApiError {
  override name = 'WithdrawLowLiquidityError'
}
export class WithdrawAddressScreeningError extends WithdrawApiError {
  override name = 'WithdrawAddressScreeningError'
}
/** It may have gone through. */
export class WithdrawSubmitUnknownOutcomeError extends WithdrawApiError {
  override name = 'WithdrawSubmitUnknownOutcomeError'
}

const errorsByCode: Partial<Record<string, typeof WithdrawApiError>> = {
  SWAP_QUOTE_LOW_LIQUIDITY: WithdrawLowLiquidityError,
  ADDRESS_SCREENING_FAILED: WithdrawAddressScreeningError,
  invalidDestinationAddress: WithdrawAddressScreeningError,
  SUBMIT_FAILED_ERROR: WithdrawSubmitUnknownOutcomeError,
}

const decimalText = z.string().regex(/^\d+(\.\d+)?$/, 'Expected a decimal string')
const bodySchema = z.object({
  code: z.string().optional(),
  message: z.string().optional(),
  additionalFields: z.object({ minAmount: z.unknown().optional() }).optional(),
})

export function toWithdrawError(o: {
  status: number
  body: unknown
  /** In whole units. */
  requestedAmount: BigNumber
}): WithdrawApiError {
  const { status, requestedAmount } = o
  const { code, message, additionalFields } = bodySchema.safeParse(o.body).data ?? {}
  const text = message || `Withdraw API HTTP ${status}`
  const { data: least } = decimalText.safeParse(additionalFields?.minAmount)
  const minAmount = least === undefined ? undefined : new BigNumber(least)
  const facts = { status, code, ...(minAmount && { minAmount }) }
  const isTooLittle = code === 'amount_off_limits' && minAmount && requestedAmount.lt(minAmount)
  if (code === 'FROM_CURRENCY_MINIMUM_AMOUNT_ERROR' || isTooLittle) {
    return new WithdrawMinimumAmountError(text, facts)
  }
  const Kind = code !== undefined && Object.hasOwn(errorsByCode, code) && errorsByCode[code]
  return new (Kind || WithdrawApiError)(text, facts)
}
