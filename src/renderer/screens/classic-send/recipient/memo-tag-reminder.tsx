import { useTranslation } from '#core/display/use-translation.ts'
import { CircleBackground } from '#design/components/currency/circle-background.tsx'
import { StrokeIcons } from '#design/components/icons/stroke-icons.ts'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
import { uiIcons } from '#design/themed-kit/icons/ui-icons.ts'
import { useTheme } from '#design/themed-kit/theme/theme-providers.tsx'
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
