import { getTalisoValidators } from '#coins/solana/staking/maker-validators.ts'
import type { SolanaTransaction } from '#coins/solana/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Box } from '#design/older/layout/box.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useValidatorChoices } from './use-solana-validators.tsx'

export function SolanaValidatorField(props: StakingStepProps<SolanaTransaction>) {
  const { account, transaction, status, patch } = props
  const { validators, preferred, isLoading, error } = useValidatorChoices(account)
  return (
    <Box gap={24}>
      <ValidatorField
        account={account}
        validators={validators}
        isOrdered
        isLoading={isLoading}
        error={error ?? status.errors.voteAccAddr}
        preferred={preferred}
        chosen={transaction.recipient}
        onChoose={({ address }) => patch({ recipient: address })}
      />
      <TalisoValidatorTermsLink voteAccount={transaction.recipient} />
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
