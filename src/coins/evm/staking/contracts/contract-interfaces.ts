import { parseAbi } from 'viem'

// As the chains publish them. The names of the arguments are those of `StakingParams`: they say what
// to fill in, and what an old call was made with.

export const seiStaking = parseAbi([
  'function delegate(string valAddress) payable returns (bool)',
  'function undelegate(string valAddress, uint256 amount) returns (bool)',
  'function redelegate(string valAddress, string dstValAddress, uint256 amount) returns (bool)',
  'function withdrawDelegationRewards(string valAddress) returns (bool)',
  'struct Balance { uint256 amount; string denom; }',
  'struct Shares { string delegator_address; uint256 shares; uint256 decimals; string validator_address; }',
  'struct Delegation { Balance balance; Shares delegation; }',
  'function delegation(address delegator, string valAddress) view returns (Delegation)',
])

export const seiAddresses = parseAbi([
  'function getSeiAddr(address addr) view returns (string response)',
])

export const monadStaking = parseAbi([
  'function delegate(uint64 valId) payable returns (bool)',
  'function undelegate(uint64 valId, uint256 amount, uint8 withdrawId) returns (bool)',
  'function withdraw(uint64 valId, uint8 withdrawId) returns (bool)',
  'function claimRewards(uint64 valId) returns (bool)',
  'function compound(uint64 valId) returns (bool)',
  'function getEpoch() returns (uint64 epoch, bool inEpochDelayPeriod)',
  'function getDelegations(address delegator, uint64 startValId) returns (bool isDone, uint64 nextValId, uint64[] valIds)',
  'function getDelegator(uint64 valId, address delegator) returns (uint256 stake, uint256 accRewardPerToken, uint256 unclaimedRewards, uint256 deltaStake, uint256 nextDeltaStake, uint64 deltaEpoch, uint64 nextDeltaEpoch)',
  'function getWithdrawalRequest(uint64 valId, address delegator, uint8 withdrawId) returns (uint256 withdrawalAmount, uint256 accRewardPerToken, uint64 withdrawEpoch)',
  'function getExecutionValidatorSet(uint32 startIndex) returns (bool isDone, uint32 nextIndex, uint64[] valIds)',
  'function getValidator(uint64 valId) returns (address authAddress, uint64 flags, uint256 stake, uint256 accRewardPerToken, uint256 commission, uint256 unclaimedRewards, uint256 consensusStake, uint256 consensusCommission, uint256 snapshotStake, uint256 snapshotCommission, bytes secpPubkey, bytes blsPubkey)',
])

/** Each validator is a contract of its own. */
export const zeroGravityStaking = parseAbi([
  'function delegate(address delegator) payable returns (uint256)',
  'function undelegate(address delegator, uint256 shares) payable returns (uint256)',
  'function getDelegation(address delegator) view returns (address, uint256)',
  'function convertToShares(uint256 amount) view returns (uint256)',
  'function withdrawalFeeInGwei() view returns (uint96)',
  'function tokens() view returns (uint256)',
  'function delegatorShares() view returns (uint256)',
])
