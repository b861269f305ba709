import { styled } from 'styled-components'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { focusOutline } from '#design/older/kit/elements/focus-outline.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

export type SendFeeModeSelectorProps = {
  isAdvanceMode: boolean
  setAdvanceMode(isAdvanceMode: boolean): void
}

/** Whether the fee is chosen by its speed or typed. */
export function SendFeeModeSelector({ isAdvanceMode, setAdvanceMode }: SendFeeModeSelectorProps) {
  const { t } = useTranslation()
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('feesMoreInfo'))

  function openHelp(url: string) {
    openURL(url)
    void track('Send Flow Fees Help Requested')
  }

  const mode = (isAdvanced: boolean, text: string) => (
    <Mode
      type="button"
      aria-pressed={isAdvanceMode === isAdvanced}
      onClick={() => setAdvanceMode(isAdvanced)}
    >
      {t(text)}
    </Mode>
  )
  return (
    <Box horizontal alignItems="center" justifyContent="space-between">
      {helpUrl ? (
        <LabelWithExternalIcon
          label={t('send.steps.amount.fees')}
          onClick={() => openHelp(helpUrl)}
        />
      ) : (
        <Text ff="Inter|Medium" fontSize={4} color="neutral.c70">
          {t('send.steps.amount.fees')}
        </Text>
      )}
      <Pill>
        {mode(false, 'send.steps.amount.standard')}
        {mode(true, 'send.steps.amount.advanced')}
      </Pill>
    </Box>
  )
}

const Pill = styled.div`
  display: flex;
  padding: 2px;
  border-radius: 16px;
  background: ${({ theme }) => theme.colors.neutral.c30};
`

const Mode = styled.button`
  height: 28px;
  padding: 0 12px;
  border-radius: 14px;
  color: ${({ theme }) => theme.colors.neutral.c80};
  font: 600 12px Inter, sans-serif;
  cursor: pointer;
  ${focusOutline}

  &[aria-pressed='true'] {
    background: ${({ theme }) => theme.colors.neutral.c100};
    color: ${({ theme }) => theme.colors.neutral.c00};
  }
`
