import { useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { AccountLike } from '#core/model/account.ts'
import { CheckBox } from '#design/older/buttons/check-box.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { CurrencyCircleIcon } from '#design/wallet/currency/currency-circle-icon.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageOfAddress } from './page-of-address.ts'
import { isStakingSuggestionHidden, setStakingSuggestionHidden } from './staking-preference.ts'

export type StakingSuggestionStepProps = { account?: AccountLike | null | undefined }

export function StakingSuggestionStep({ account }: StakingSuggestionStepProps) {
  return account ? <Suggestion account={account} /> : null
}

function Suggestion({ account }: { account: AccountLike }) {
  const currency = getAccountCurrency(account)
  const { id } = currency
  const { t } = useTranslation()
  const supportLink = useFeature('receiveStakingFlowConfigDesktop')?.params?.[id]?.supportLink
  const [isHidden, setHidden] = useState(() => isStakingSuggestionHidden(id))
  const write = (text: string) =>
    t([`receive.steps.staking.${id}.${text}`, `receive.steps.staking.${text}`], {
      currency: currency.name,
    })
  const place = { page: getPageOfAddress(), modal: 'receive', flow: 'stake' }

  function learnMore(link: string) {
    void track('button_clicked2', { button: 'learn_more', ...place, link })
    openURL(link, 'OpenURL', place)
  }

  function toggle() {
    const value = !isHidden
    setHidden(value)
    setStakingSuggestionHidden(id, value)
    void track('button_clicked2', { button: 'not_show', ...place, value })
  }

  return (
    <Box flow={4} alignItems="center" textAlign="center">
      <CurrencyCircleIcon currency={currency} size={72} />
      <Text as="h3" ff="Inter|SemiBold" fontSize={6} color="neutral.c100">
        {write('title')}
      </Text>
      <Text as="p" fontSize={4} color="neutral.c80">
        {write('description')}
      </Text>
      {supportLink && (
        <LabelWithExternalIcon
          label={t('receive.steps.staking.link')}
          onClick={() => learnMore(supportLink)}
        />
      )}
      <CheckBox isChecked={isHidden} onChange={toggle} label={t('receive.steps.staking.notShow')} />
    </Box>
  )
}
