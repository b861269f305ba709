/** The set-up beside the device, in analytics. */
export const COMPANION_ANALYTICS_FLOW = 'Synchronised onboarding'
