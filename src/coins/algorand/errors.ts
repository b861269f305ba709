import { defineError } from '#core/errors/typed-error.ts'

/** Who wants an asset must have said so to the chain. */
export const AlgorandASANotOptInInRecipient = defineError('AlgorandASANotOptInInRecipient')
export const AlgorandMemoExceededSizeError = defineError('AlgorandMemoExceededSizeError')
export const AlgorandAssetRequired = defineError('AlgorandAssetRequired')
/** An app asked for an asset, and named the account that holds the coins. */
export const AlgorandWrongAssetAccount = defineError('AlgorandWrongAssetAccount')
/** The device's signature moves nothing. */
export const AlgorandAccountRekeyed = defineError('AlgorandAccountRekeyed')
/** Each asset that an account accepts binds some of its coins. */
export const AlgorandNotEnoughToAcceptAsset = defineError('AlgorandNotEnoughToAcceptAsset')
export const AlgorandNoRewards = defineError('AlgorandNoRewards')
