import { type DeviceFlow, getDeviceFlow } from '#device/connect-app/deprecation.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

const flows: Partial<Record<AnalyticsFlowLocation, DeviceFlow>> = {
  [AnalyticsFlowLocation.sendModal]: 'send',
  [AnalyticsFlowLocation.genericDAppTransactionSend]: 'send',
  [AnalyticsFlowLocation.receiveModal]: 'receive',
  [AnalyticsFlowLocation.exchange]: 'swap',
  [AnalyticsFlowLocation.addAccountModal]: 'addAccount',
}

/** What the user is about to do with the device. */
export function getDeviceFlowForLocation(
  location: AnalyticsFlowLocation | undefined,
  request: { transaction?: unknown } | null | undefined,
): DeviceFlow {
  return getDeviceFlow(location, request as Parameters<typeof getDeviceFlow>[1], flows)
}

type LearnMore = { learnMoreLink?: string | undefined; learnMoreTextKey?: string }

export function getLearnMoreForLocation(location: AnalyticsFlowLocation | undefined): LearnMore {
  return location === AnalyticsFlowLocation.talisoSync
    ? {
        learnMoreLink: getPageUrl('walletSync'),
        learnMoreTextKey: 'errors.NoSuchAppOnProvider.learnMoreCTA',
      }
    : {}
}
