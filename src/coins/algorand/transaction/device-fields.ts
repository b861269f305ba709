import { getMainAccount } from '#core/accounts/account-parts.ts'
import { textField } from '#core/bridge-builders/device-fields.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { getAsaIdFromTokenId, getTokenIdFromAsaId } from '../assets.ts'
import type { AlgorandTransaction } from '../transaction.ts'

export const getAlgorandDeviceFields: DeviceReview = async o => {
  const { account, parentAccount, status } = o
  const { mode, assetReference }: AlgorandTransaction = o.transaction
  const fees: DeviceTransactionField[] = status.estimatedFees.isZero()
    ? []
    : [{ type: 'fees', label: 'Fee' }]
  if (mode === 'optIn') {
    const asset = assetReference ? [textField('Asset ID', await describeAsset(assetReference))] : []
    return [textField('Type', 'Asset xfer'), ...fees, ...asset, textField('Asset amt', '0')]
  }
  const token = account.type === 'TokenAccount' ? account.token : undefined
  const { freshAddress } = getMainAccount(account, parentAccount)
  return [
    textField('Type', token ? 'Asset xfer' : 'Payment'),
    ...fees,
    ...(mode === 'claimReward'
      ? [{ type: 'address', label: 'Recipient', address: freshAddress } as const]
      : []),
    ...(token ? [textField('Asset ID', `${token.name} (#${getAsaIdFromTokenId(token.id)})`)] : []),
    ...(status.amount.isZero()
      ? []
      : [{ type: 'amount', label: token ? 'Asset amt' : 'Amount' } as const]),
  ]
}

async function describeAsset(assetId: string): Promise<string> {
  const token = await getCryptoAssetsStore().findTokenById(getTokenIdFromAsaId(assetId))
  return token ? `${token.name} (#${assetId})` : `#${assetId}`
}
