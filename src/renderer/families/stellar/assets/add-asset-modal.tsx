import type { StellarTransaction } from '#coins/stellar/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { AssetField } from '#renderer/screens/staking/fields/asset-field.tsx'

type Props = { account: Account; source?: string | undefined }

/** From then on, the account can be paid in one more asset. */
export default function AddAssetModal({ account, source }: Props) {
  return (
    <StakingDialog<StellarTransaction>
      name="MODAL_STELLAR_ADD_ASSET"
      account={account}
      source={source}
      analytics={{
        action: 'optIn',
        currency: 'stellar',
        closed: 'CloseModalOptIn',
        start: 'OptIn Flow',
        result: 'OptIn Flow',
      }}
      texts="stellar.addAsset"
      start={{ mode: 'changeTrust' }}
      steps={[{ id: 'assets', component: AssetsStep, fields: ['asset'] }]}
    />
  )
}

function AssetsStep({ account, transaction, status, patch }: StakingStepProps<StellarTransaction>) {
  const { t } = useTranslation()
  const { assetReference, assetOwner } = transaction
  const { asset: error } = status.errors
  return (
    <Box gap={24}>
      <p className="body-2 text-muted">{t('stellar.addAsset.steps.assets.description')}</p>
      <AssetField
        account={account}
        label={t('stellar.addAsset.steps.assets.label')}
        placeholder={t('stellar.addAsset.steps.assets.selectLabel')}
        chosen={{
          ...(assetOwner && { contractAddress: assetOwner }),
          ...(assetReference && { tokenIdentifier: assetReference }),
        }}
        onChoose={({ tokenIdentifier = '', contractAddress }) =>
          patch({ assetReference: tokenIdentifier, assetOwner: contractAddress })
        }
        // Nothing is chosen yet, which is no mistake.
        error={isErrorNamed(error, 'StellarAssetRequired') ? undefined : error}
      />
      {assetOwner && (
        <Box gap={4}>
          <span className="body-3 text-muted">{t('stellar.addAsset.steps.assets.issuer')}</span>
          <SplitAddress value={assetOwner} ff="Inter" fontSize={3} />
        </Box>
      )}
    </Box>
  )
}
