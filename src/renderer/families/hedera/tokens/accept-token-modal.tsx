import type { HederaTransaction } from '#coins/hedera/transaction.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { AssetField } from '#renderer/screens/staking/fields/asset-field.tsx'

type Props = { account: Account; source?: string | undefined }

/** From then on, others can send the token to the account. */
export default function AcceptTokenModal({ account, source }: Props) {
  return (
    <StakingDialog<HederaTransaction>
      name="MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION"
      account={account}
      source={source}
      analytics={{
        action: 'tokenAssociation',
        currency: 'hedera',
        closed: 'CloseModalTokenAssociation',
        start: 'Hedera Token Association Flow',
        result: 'Hedera Token Association Flow',
        details: 'Hedera Token Association Flow View OpD Clicked',
      }}
      texts="hedera.receiveWithAssociation"
      start={{ mode: 'tokenAssociate' }}
      steps={[{ id: 'token', component: TokenStep, fields: ['asset'] }]}
    />
  )
}

function TokenStep(props: StakingStepProps<HederaTransaction>) {
  const { account, transaction, status, text, patch } = props
  const { assetReference } = transaction
  const { asset: error } = status.errors
  return (
    <Box gap={24}>
      <p className="body-2 text-muted">{text('steps.token.description')}</p>
      <AssetField
        account={account}
        label={text('steps.token.label')}
        placeholder={text('steps.token.placeholder')}
        chosen={assetReference ? { contractAddress: assetReference } : {}}
        // Those that live in contracts arrive without being asked for.
        isOffered={({ tokenType }) => tokenType === 'hts'}
        onChoose={({ contractAddress }) => patch({ assetReference: contractAddress })}
        // Nothing is chosen yet, which is no mistake.
        error={isErrorNamed(error, 'HederaTokenRequired') ? undefined : error}
      />
    </Box>
  )
}
