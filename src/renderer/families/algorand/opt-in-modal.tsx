import { getAsaIdFromTokenId } from '#coins/algorand/assets.ts'
import type { AlgorandTransaction } from '#coins/algorand/transaction.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { AssetField } from '#renderer/screens/staking/fields/asset-field.tsx'

type Props = { account: Account; source?: string | undefined }

/** From then on, others can send the asset to the account. */
export default function AlgorandOptInModal({ account, source }: Props) {
  return (
    <StakingDialog<AlgorandTransaction>
      name="MODAL_ALGORAND_OPT_IN"
      account={account}
      source={source}
      analytics={{
        action: 'optIn',
        currency: 'algorand',
        closed: 'CloseModalOptIn',
        start: 'OptIn Flow',
        result: 'OptIn Flow',
      }}
      texts="algorand.optIn.flow"
      start={{ mode: 'optIn' }}
      steps={[{ id: 'assets', component: AssetsStep, fields: ['assetId'] }]}
    />
  )
}

function AssetsStep(props: StakingStepProps<AlgorandTransaction>) {
  const { account, transaction, status, text, patch } = props
  const { assetReference } = transaction
  const { assetId: error } = status.errors
  return (
    <Box gap={24}>
      <p className="body-2 text-muted">{text('steps.assets.description')}</p>
      <AssetField
        account={account}
        label={text('steps.assets.label')}
        placeholder={text('steps.assets.selectLabel')}
        chosen={assetReference ? { contractAddress: assetReference } : {}}
        describe={({ id }) => text('steps.assets.number', { id: getAsaIdFromTokenId(id) })}
        onChoose={({ id }) => patch({ assetReference: getAsaIdFromTokenId(id) ?? '' })}
        // Nothing is chosen yet, which is no mistake.
        error={isErrorNamed(error, 'AlgorandAssetRequired') ? undefined : error}
      />
      {assetReference && (
        <p className="body-3 text-muted">{text('steps.assets.number', { id: assetReference })}</p>
      )}
    </Box>
  )
}
