import { useTranslation } from '#core/display/use-translation.ts'
import { TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { useLargeScreenUpsellPlacement } from '#renderer/engagement/upsell/use-large-screen-upsell.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { MenuRow } from '../menu-row.tsx'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'
import { ProfileUpsellRow } from './profile-upsell-row.tsx'

/** The maker's devices, or an offer of one. */
export function ExploreEntry() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const { variant, copyKeys, discount, handleCTAClick } = useLargeScreenUpsellPlacement('profile')
  const url = useLocalizedWebsiteUrl(getPageUrl('exploreTalisoDevices'))
  if (variant.type !== 'none') {
    return (
      <ProfileUpsellRow
        title={t(copyKeys.title)}
        description={t(copyKeys.description, { discount })}
        cta={t(copyKeys.cta)}
        onClick={() => {
          handleCTAClick()
          close()
        }}
      />
    )
  }
  if (!url) return null
  return (
    <MenuRow
      icon={TalisoDevices}
      title={t('myWallet.explore')}
      onClick={() => {
        openURL(url, 'button_clicked', { button: 'Explore all', page: MY_WALLET_PAGE })
        close()
      }}
    />
  )
}
