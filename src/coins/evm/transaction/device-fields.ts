import { getMainAccount } from '#core/accounts/account-parts.ts'
import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { EvmTransaction } from '../transaction.ts'
import { describeCall } from './describe-call.ts'

/** As devices call them. */
const partyLabels = { approve: 'Spender', transfer: 'To', other: '' }

export const listDeviceFields: DeviceReview = async ({
  account,
  parentAccount,
  transaction,
  status,
}) => {
  const { valId, valAddress, dstValAddress, data, recipient } =
    transaction as Partial<EvmTransaction>
  const validators = { Validator: valId ?? valAddress, 'New validator': dstValAddress }
  const fields: DeviceTransactionField[] = Object.entries(validators).flatMap(([label, value]) =>
    value ? [{ type: 'text' as const, label, value }] : [],
  )
  if (data?.length && recipient && account.type === 'Account') {
    const mainAccount = getMainAccount(account, parentAccount)
    const { kind, party, amount } = await describeCall(mainAccount, { recipient, data })
    const valueI18nKey = `families.evm.call.${kind}`
    fields.push({ type: 'text', label: 'Contract call', value: '', valueI18nKey })
    if (party) fields.push({ type: 'address', label: partyLabels[kind], address: party })
    if (amount)
      fields.push({
        type: 'text',
        label: kind === 'approve' ? 'May spend' : 'Amount',
        value: amount,
      })
  }
  return [...fields, ...amountAndFeesFields({ status })]
}
