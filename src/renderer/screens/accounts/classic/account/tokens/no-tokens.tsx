import { track } from '#core/analytics/track.ts'
import type { Account } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { FakeLink } from '#design/older/text-pieces/links.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { ReceiveTokenButton } from './receive-token-button.tsx'
import { useTokenWording } from './use-token-wording.ts'

export function NoTokens({ account }: { account: Account }) {
  const t = useTokenWording(account)
  const { family } = account.currency
  const helpUrl = getPageUrl(`tokens.${family}`)

  function openHelp(url: string) {
    void track(`More info on Manage ${family} tokens`)
    openURL(url)
  }
  return (
    <Box horizontal alignItems="center" justifyContent="space-between" gap={16} p={4}>
      <Text fontSize={4} color="neutral.c70">
        {t.placeholder}
        {helpUrl && (
          <>
            {'\u00a0'}
            <FakeLink onClick={() => openHelp(helpUrl)}>{t.link}</FakeLink>
          </>
        )}
      </Text>
      <ReceiveTokenButton account={account} />
    </Box>
  )
}
