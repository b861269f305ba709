import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { findOtherForm, isEthereumAccount, readFilecoinAddress } from '../address.ts'
import type { FilecoinTransaction } from '../transaction.ts'

export const getFilecoinDeviceFields: DeviceReview = o => {
  const { recipient, subAccountId, ...gas }: FilecoinTransaction = o.transaction
  const [unit] = getMainAccount(o.account, o.parentAccount).currency.units
  const isToken = o.account.type === 'TokenAccount' || !!subAccountId
  const address = readFilecoinAddress(recipient)
  const otherForm = findOtherForm(recipient)
  const write = (label: string, value: string): DeviceTransactionField => ({
    type: 'text',
    label,
    value,
  })
  const writeGas = (label: string, amount: BigNumber | null | undefined) =>
    amount ? [write(label, formatCurrencyUnit(unit, amount, { disableRounding: true }))] : []
  const method = address && isEthereumAccount(address) ? 'InvokeEVM (3844450837)' : 'Transfer'
  return [
    // The device may show it in place of the one that people type.
    ...(otherForm ? [write('Same as', otherForm)] : []),
    ...amountAndFeesFields(o),
    ...writeGas('Gas Limit', gas.gasLimit),
    ...(isToken
      ? []
      : [...writeGas('Gas Fee Cap', gas.gasFeeCap), ...writeGas('Gas Premium', gas.gasPremium)]),
    write('Method', isToken ? 'ERC20 Transfer' : method),
  ]
}
