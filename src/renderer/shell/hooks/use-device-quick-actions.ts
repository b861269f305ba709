import { useNavigate } from 'react-router'
import { openURL } from '../services/open-url.ts'
import { getPageUrl } from '../services/page-urls.ts'
import { useLocalizedWebsiteUrl } from '../services/use-localized-website-url.ts'

/** For people without a device: set one up, or buy one. */
export function useDeviceQuickActions() {
  const navigate = useNavigate()
  const shopUrl = useLocalizedWebsiteUrl(getPageUrl('buyDevice'))
  return {
    handleConnect: () =>
      void navigate('/onboarding/select-device', { state: { fromQuickAction: true } }),
    handleBuyDevice: () => shopUrl && openURL(shopUrl),
  }
}
