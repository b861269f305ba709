import { DEVICE_SETUP } from '../navigation/device-pages.ts'
import { useWayTo } from '../navigation/use-way-to.ts'
import { openURL } from '../services/open-url.ts'
import { getPageUrl } from '../services/page-urls.ts'
import { useLocalizedWebsiteUrl } from '../services/use-localized-website-url.ts'

/** For people without a device: set one up, or buy one. */
export function useDeviceQuickActions() {
  const shopUrl = useLocalizedWebsiteUrl(getPageUrl('buyDevice'))
  return {
    handleConnect: useWayTo(DEVICE_SETUP, { fromQuickAction: true }),
    /** Missing where no shop is known. */
    handleBuyDevice: shopUrl ? () => openURL(shopUrl) : undefined,
  }
}
