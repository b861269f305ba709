import {
  FeeNotLoaded,
  FeeRequired,
  InvalidAddress,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import type { BitcoinAccount } from '../account.ts'
import { decodeAddress } from '../address/address-forms.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { FeeTooLow, OpReturnDataSizeLimit } from '../errors.ts'
import { type BitcoinTransaction, OP_RETURN_MAX_SIZE } from '../transaction.ts'

type FindError = (transaction: BitcoinTransaction, account: BitcoinAccount) => Error | undefined

const rules: Record<string, FindError> = {
  recipient({ recipient }, account) {
    if (!recipient) return new RecipientRequired()
    const { name: currencyName } = account.currency
    return canPay(account, recipient) ? undefined : new InvalidAddress('', { currencyName })
  },
  feePerByte({ feePerByte, networkInfo }, { currency }) {
    if (!feePerByte) return new FeeNotLoaded()
    if (!feePerByte.gt(0)) return new FeeRequired()
    const usualFloor = currency.id === 'bitcoin' ? 1 : 0
    const floor = networkInfo?.relayFeePerByte.gt(0) ? networkInfo.relayFeePerByte : usualFloor
    return feePerByte.lt(floor) ? new FeeTooLow() : undefined
  },
  opReturnSizeLimit: ({ opReturnData = [] }) =>
    opReturnData.length > OP_RETURN_MAX_SIZE ? new OpReturnDataSizeLimit() : undefined,
}

/** A valid address may still be of a kind that this wallet cannot pay. */
export function canPay({ currency }: Pick<BitcoinAccount, 'currency'>, address: string): boolean {
  return decodeAddress(address, cryptoFactory(currency.id).network) !== undefined
}

/** By field. With one of these, no transaction can be built. */
export function findFieldErrors(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Record<string, Error> {
  const errors = Object.entries(rules).flatMap(([field, findError]) => {
    const error = findError(transaction, account)
    return error ? [[field, error] as const] : []
  })
  return Object.fromEntries(errors)
}
