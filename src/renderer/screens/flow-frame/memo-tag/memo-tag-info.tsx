import { useState } from 'react'
import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { UiLink } from '#design/older/kit/elements/ui-link.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { MemoTagLearnMoreLink } from './memo-tag-learn-more-link.tsx'

/** Says, to those who ask, why a payment to this address may need a memo. */
export function MemoTagInfo() {
  const { t } = useTranslation()
  const [isExpanded, setExpanded] = useState(false)
  if (!isExpanded)
    return (
      <UiLink
        color="wallet"
        style={{ alignSelf: 'flex-start' }}
        textProps={{ fontSize: '13px' }}
        onClick={() => setExpanded(true)}
        data-testid="memo-tag-info"
      >
        {t('receive.memoTag.title')}
      </UiLink>
    )
  return (
    <Alert type="primary">
      <div data-testid="memo-tag-info-body">
        <Text fontSize="13px" color="neutral.c70">
          <Trans
            i18nKey="receive.memoTag.description"
            components={{ bold: <Text ff="Inter|Bold" color="neutral.c90" /> }}
          />
        </Text>
        <br />
        <MemoTagLearnMoreLink url={getPageUrl('memoTag.learnMore')} alwaysUnderline />
      </div>
    </Alert>
  )
}
