import { defineError } from '#core/errors/typed-error.ts'

type StorageCost = { formattedNewAccountStorageCost: string }

export const NearNewAccountWarning = defineError<StorageCost>('NearNewAccountWarning')
export const NearNewNamedAccountError = defineError('NearNewNamedAccountError')
export const NearActivationFeeNotCovered = defineError<StorageCost>('NearActivationFeeNotCovered')
export const NearProtocolConfigNotLoaded = defineError('NearProtocolConfigNotLoaded')
export const NearUseAllAmountStakeWarning = defineError('NearUseAllAmountStakeWarning')
export const NearNotEnoughStaked = defineError('NearNotEnoughStaked')
export const NearNotEnoughAvailable = defineError('NearNotEnoughAvailable')
export const NearRecommendUnstake = defineError('NearRecommendUnstake')
export const NearStakingThresholdNotMet = defineError<{ threshold: string }>(
  'NearStakingThresholdNotMet',
)
