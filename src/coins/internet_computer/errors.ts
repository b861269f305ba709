import { defineError } from '#core/errors/typed-error.ts'

type Reason = { reason: string }

/** The network does not take the call. */
export const ICPBroadcastFailed = defineError<Reason>('ICPBroadcastFailed')
export const ICPCallRejected = defineError<Reason>('ICPCallRejected')
export const ICPStakeNotRefreshed = defineError<Reason>('ICPStakeNotRefreshed')
export const ICPGovernanceRejected = defineError<Reason>('ICPGovernanceRejected')
/** The network keeps more neurons for the account than it tells at once. */
export const ICPNeuronsNotListed = defineError('ICPNeuronsNotListed')

export const ICPInvalidMemo = defineError('ICPInvalidMemo')
export const ICPInvalidHotKey = defineError('ICPInvalidHotKey')
export const ICPSplitOutOfRange = defineError<{ min: string; max: string }>('ICPSplitOutOfRange')
export const ICPValueRequired = defineError('ICPValueRequired')
