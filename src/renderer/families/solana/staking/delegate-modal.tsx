import { getSolanaDefaultValidator } from '#coins/solana/node/clusters.ts'
import { getTalisoValidators } from '#coins/solana/staking/maker-validators.ts'
import { solanaTransactionIntents } from '#coins/solana/transaction/transaction-intents.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { SolanaValidatorField } from './solana-validator-field.tsx'
import { StakeRentNote } from './stake-rent.tsx'
import { useValidatorChoices } from './use-solana-validators.tsx'

type Props = { account: Account; source?: string | undefined }

export default function SolanaDelegateModal({ account, source }: Props) {
  const { validators } = useValidatorChoices(account)
  return (
    <StakingDialog<SolanaTransaction>
      name="MODAL_SOLANA_DELEGATE"
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: 'sol',
        closed: 'CloseModalDelegation',
        isStake: true,
        start: 'Delegation Flow',
        result: 'Delegation Solana Flow',
      }}
      texts="solana.delegation.flow"
      start={solanaTransactionIntents.stakeIntent(
        getSolanaDefaultValidator(account.currency.id) ?? '',
      )}
      getValidatorName={({ recipient }) =>
        validators.find(({ address }) => address === recipient)?.name
      }
      steps={[
        {
          id: 'validator',
          component: DelegateStep,
          fields: ['recipient', 'voteAccAddr', 'amount'],
        },
      ]}
    />
  )
}

function DelegateStep(props: StakingStepProps<SolanaTransaction>) {
  return (
    <Box gap={24}>
      <SolanaValidatorField {...props} />
      <TalisoValidatorTermsLink voteAccount={props.transaction.recipient} />
      <Box gap={8}>
        <StakeAmountField {...props} />
        <StakeRentNote {...props} />
      </Box>
    </Box>
  )
}

const terms: Partial<Record<string, string>> = {
  'Taliso by Figment': 'talisoByFigmentTC',
  'Taliso by Bitwise': 'talisoByBitwiseTC',
}

/** Others run the maker's own validators, on terms of theirs. */
function TalisoValidatorTermsLink({ voteAccount }: { voteAccount: string }) {
  const { t } = useTranslation()
  const validator = getTalisoValidators().find(one => one.voteAccount === voteAccount)
  const name = terms[validator?.name ?? ''] ?? ''
  const url = useLocalizedWebsiteUrl(getPageUrl(`solana.${name}`))
  return (
    url && (
      <LabelWithExternalIcon label={t(`solana.delegation.${name}`)} onClick={() => openURL(url)} />
    )
  )
}
