/** Where the offer of a larger device appears besides the modal at the start. */
export type UpsellPlacementId = 'manager' | 'notification_center' | 'portfolio' | 'profile'

type Placement = {
  /** Its switch among the flag's `banners`. */
  banner: string
  page: string
  /** What the shop learns of where its visitor comes from. */
  utmContent: string
}

export const upsellPlacements: Record<UpsellPlacementId, Placement> = {
  manager: {
    banner: 'my-taliso', // Unverified: the name of this switch.
    page: 'Manager',
    utmContent: 'my_taliso_banner',
  },
  notification_center: {
    banner: 'notification-center',
    page: 'Notification Center',
    utmContent: 'notif_banner',
  },
  portfolio: {
    banner: 'portfolio',
    page: 'Portfolio',
    utmContent: 'portfolio_banner',
  },
  profile: {
    banner: 'profile',
    page: 'My Wallet',
    utmContent: 'profile_cta',
  },
}
