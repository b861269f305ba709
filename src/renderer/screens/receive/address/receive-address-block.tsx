import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account } from '#core/model/account.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { UtxoWarningBanner } from '#design/older/banners/utxo-warning-banner.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ShowQRCodeLink } from '#design/older/text-pieces/link-labels.tsx'
import { DerivationModeTag } from '#design/wallet/currency/derivation-mode-tag.tsx'
import { MEMO_TAG_FAMILIES } from '#renderer/screens/flow-frame/memo-tag/memo-tag-families.ts'
import { MemoTagInfo } from '#renderer/screens/flow-frame/memo-tag/memo-tag-info.tsx'

export type ReceiveAddressBlockProps = {
  account: Account
  /** The account's. */
  name?: string | undefined
  address: string
  /** Without it there is no link to the QR code. */
  showQRCodeModal?: (() => void) | undefined
  suppressUTXOAlert?: boolean | undefined
  /** What can be done with the address. */
  children?: ReactNode
}

export function ReceiveAddressBlock(props: ReceiveAddressBlockProps) {
  const { account, name, address, showQRCodeModal, suppressUTXOAlert } = props
  const { t } = useTranslation()
  const hasMemoTagInfo = useFeature('zvkMemoTag')?.enabled
  return (
    <Box flow={3} data-testid="receive-public-address-block">
      <Box horizontal alignItems="center" justifyContent="space-between" gap={16}>
        <Text fontSize={4} color="neutral.c70">
          {name ? (
            <>
              <Trans
                i18nKey="currentAddress.for"
                values={{ accountName: name }}
                components={{ bold: <Text ff="Inter|SemiBold" color="neutral.c100" /> }}
              />
              <DerivationModeTag account={account} />
            </>
          ) : (
            t('currentAddress.title')
          )}
        </Text>
        {showQRCodeModal && <ShowQRCodeLink onClick={showQRCodeModal} />}
      </Box>
      <Box bg="neutral.c20" borderRadius={8} p={4}>
        <WholeAddress address={address} data-testid="receive-address" />
      </Box>
      {props.children}
      {findCoinModuleOf(account.currency)?.hasNewAddresses && !suppressUTXOAlert && (
        <UtxoWarningBanner />
      )}
      {hasMemoTagInfo && MEMO_TAG_FAMILIES.includes(getFamilyOfAccount(account)) && <MemoTagInfo />}
    </Box>
  )
}
