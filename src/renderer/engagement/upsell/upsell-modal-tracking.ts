import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { page, track } from '#core/analytics/track.ts'
import { type SmallModelId, toUpgradeModelCode, UPGRADE_PROGRAM_UTM } from './upgrade-program.ts'

const PAGE = 'Modal - Upgrade'
const MODAL = 'upgrade modal'

/** What every event about the offer tells. */
export const describeOffer = (model: SmallModelId, isOptedIn: boolean) => ({
  deviceModel: toUpgradeModelCode(model),
  personalRecoOptIn: isOptedIn,
  offerType: isOptedIn ? 'discount' : 'none',
  platform: 'zvw',
})

export function trackUpgradeModalViewed(props: AnalyticsProperties): void {
  const flow = { sourceFlow: 'app start', modalFrequencyState: 'every start' }
  void page({ category: PAGE, name: PAGE, props: { ...flow, ...props } }, { updateRoutes: true })
}

export function trackUpgradeModalCtaClicked(props: AnalyticsProperties): void {
  void track('button_clicked', { button: 'explore large screen devices', page: PAGE, ...props })
}

export type DismissMethod = 'outside tap' | 'escape key down' | 'close button'

export function trackUpgradeModalDismissed(method: DismissMethod, props: AnalyticsProperties) {
  void track('modal_dismissed', { modal: MODAL, page: PAGE, dismissMethod: method, ...props })
}

export function trackUpgradeModalBlocked(competitor: string): void {
  const reason = 'competing_app_start_modal'
  const event = { modal: MODAL, page: PAGE, reason, competitor }
  void track('modal_blocked', { ...event, platform: 'zvw', sourceFlow: 'app start' })
}

/** The shop opens: where in the wallet its visitor came from. */
export function trackUpgradeLink(page: string, props: AnalyticsProperties): void {
  void track('deeplink_clicked', {
    page,
    deeplinkSource: UPGRADE_PROGRAM_UTM.source,
    deeplinkMedium: UPGRADE_PROGRAM_UTM.medium,
    deeplinkCampaign: UPGRADE_PROGRAM_UTM.campaign,
    ...props,
  })
}
