import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { amountAndFeesFields, textField } from '#core/bridge-builders/device-fields.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import { findOtherForm, isEthereumAccount, readFilecoinAddress } from '../address.ts'
import type { FilecoinTransaction } from '../transaction.ts'

export const getFilecoinDeviceFields: DeviceReview = o => {
  const { recipient, subAccountId, ...gas }: FilecoinTransaction = o.transaction
  const [unit] = getMainAccount(o.account, o.parentAccount).currency.units
  const isToken = o.account.type === 'TokenAccount' || !!subAccountId
  const address = readFilecoinAddress(recipient)
  const otherForm = findOtherForm(recipient)
  const writePrice = (label: string, price: BigNumber | null | undefined) =>
    price ? [textField(label, formatExactAmount(unit, price))] : []
  const method = address && isEthereumAccount(address) ? 'InvokeEVM (3844450837)' : 'Transfer'
  return [
    // The device may show it in place of the one that people type.
    ...(otherForm ? [textField('Same as', otherForm)] : []),
    ...amountAndFeesFields(o),
    // Units of gas, which are no coins.
    ...(gas.gasLimit ? [textField('Gas Limit', gas.gasLimit.toFixed())] : []),
    ...(isToken
      ? []
      : [
          ...writePrice('Gas Fee Cap', gas.gasFeeCap),
          ...writePrice('Gas Premium', gas.gasPremium),
        ]),
    textField('Method', isToken ? 'ERC20 Transfer' : method),
  ]
}
