import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

/** For people without a device: set one up, or buy one. */
export function useDeviceQuickActions() {
  const shopUrl = useLocalizedWebsiteUrl(getPageUrl('buyDevice'))
  return {
    handleConnect: useWayTo(DEVICE_SETUP, { fromQuickAction: true }),
    /** Missing where no shop is known. */
    handleBuyDevice: shopUrl ? () => openURL(shopUrl) : undefined,
  }
}
