import { useState } from 'react'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { type DeprecationDecision, findDeprecation } from '#device/connect-app/deprecation.ts'
import type { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { getDeviceFlowForLocation } from '../location/flow-of-location.ts'
import { getCurrencyName, type ShownRequest } from '../shown-request.ts'
import { DeviceDeprecationScreen } from './device-deprecation-screen.tsx'

/** What the user must know before this device is used, if anything, and how to go on. */
export function useDeprecation(
  device: Device | null,
  request: ShownRequest,
  location: AnalyticsFlowLocation | undefined,
) {
  const [accepted, setAccepted] = useState<string>()
  if (!device || accepted === device.modelId) return undefined
  const flow = getDeviceFlowForLocation(location, request)
  const decision = findDeprecation({ flow, currencyName: getCurrencyName(request) }, device.modelId)
  return decision && { decision, onContinue: () => setAccepted(device.modelId) }
}

type Props = {
  decision: DeprecationDecision
  onContinue?: (() => void) | undefined
  /** Hears of each button before it acts. */
  onPress?: ((button: string) => void) | undefined
}

export function DeprecationNotice({ decision, onContinue, onPress }: Props) {
  const { screenSequence, currencyName, supportEndDate, deviceModelId } = decision
  const [screenName = 'warning'] = screenSequence
  const shopUrl = useLocalizedWebsiteUrl(getMakerSites().shop)
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('deviceDeprecation'))
  const press = (button: string, act: () => void) => () => {
    onPress?.(button)
    act()
  }
  return (
    <DeviceDeprecationScreen
      coinName={currencyName}
      date={supportEndDate}
      productName={getDeviceModel(deviceModelId).productName}
      screenName={screenName}
      displayClearSigningWarning={screenSequence.includes('clearSigning')}
      onContinue={onContinue && screenName !== 'error' ? press('Continue', onContinue) : undefined}
      onUpgrade={shopUrl ? press('Upgrade', () => openURL(shopUrl)) : undefined}
      onLearnMore={helpUrl ? press('Learn More', () => openURL(helpUrl)) : undefined}
    />
  )
}
