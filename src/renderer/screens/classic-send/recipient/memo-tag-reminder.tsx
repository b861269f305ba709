import { useTranslation } from '#core/display/use-translation.ts'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { CircleBackground } from '#design/wallet/currency/circle-background.tsx'
import { MemoTagLearnMoreLink } from '#renderer/screens/flow-frame/memo-tag/memo-tag-learn-more-link.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

/** Asks, before it is too late, whether the recipient needs a memo. */
export function MemoTagReminder() {
  const { t } = useTranslation()
  const { colors } = useTheme()
  return (
    <Box flow={4} alignItems="center" width={343} maxWidth="100%" mx="auto" py={5}>
      <CircleBackground size={72} color={colors.opacityDefault.c05}>
        <StrokeIcons.Information size="L" />
      </CircleBackground>
      <Text as="h3" fontSize="20px" fontWeight="600" color="neutral.c100" textAlign="center">
        {t('send.info.needMemoTag.title')}
      </Text>
      <Text as="p" fontSize="13px" color="neutral.c80" textAlign="center">
        {t('send.info.needMemoTag.description')}
      </Text>
      <MemoTagLearnMoreLink
        url={getPageUrl('memoTag.learnMore')}
        color="wallet"
        Icon={uiIcons.ExternalLinkMedium}
      />
    </Box>
  )
}
