// SPDX-License-Identifier: MIT
pragma solidity ^0.8.20;

/// Stands in for Monad's staking precompile, with its public interface. An epoch has 10 blocks and
/// pays a thousandth of what was staked through all of it.
contract MonadStaking {
    uint256 constant BLOCKS_PER_EPOCH = 10;
    uint256 constant LEAST_STAKE = 1e9;
    uint64 constant VALIDATORS = 25;
    uint32 constant PAGE = 10;

    struct Delegator {
        uint256 stake;
        uint256 rewards;
        uint256 nextStake;
        uint64 nextEpoch;
        uint64 paidEpoch;
        bool known;
    }
    struct Withdrawal {
        uint256 amount;
        uint64 epoch;
    }

    mapping(uint64 => mapping(address => Delegator)) delegators;
    mapping(uint64 => mapping(address => mapping(uint8 => Withdrawal))) withdrawals;
    mapping(address => uint64[]) delegations;
    mapping(uint64 => uint256) validatorStakes;

    event Delegate(uint64 indexed valId, address indexed delegator, uint256 amount, uint64 activationEpoch);
    event Undelegate(
        uint64 indexed valId, address indexed delegator, uint8 withdrawId, uint256 amount, uint64 activationEpoch
    );
    event Withdraw(
        uint64 indexed valId, address indexed delegator, uint8 withdrawId, uint256 amount, uint64 withdrawEpoch
    );
    event ClaimRewards(uint64 indexed valId, address indexed delegator, uint256 amount, uint64 epoch);

    function delegate(uint64 validatorId) external payable returns (bool) {
        require(validatorId > 0 && validatorId <= VALIDATORS, "unknown validator");
        require(msg.value >= LEAST_STAKE, "too small a delegation");
        add(validatorId, msg.value);
        return true;
    }

    function undelegate(uint64 validatorId, uint256 amount, uint8 withdrawId) external returns (bool) {
        Delegator storage own = settle(validatorId, msg.sender);
        require(amount > 0 && own.stake >= amount, "insufficient stake");
        Withdrawal storage request = withdrawals[validatorId][msg.sender][withdrawId];
        require(request.amount == 0, "withdrawal id exists");
        own.stake -= amount;
        validatorStakes[validatorId] -= amount;
        request.amount = amount;
        request.epoch = epoch() + 1;
        emit Undelegate(validatorId, msg.sender, withdrawId, amount, request.epoch);
        return true;
    }

    /// Ready one epoch after the recorded one.
    function withdraw(uint64 validatorId, uint8 withdrawId) external returns (bool) {
        Withdrawal memory request = withdrawals[validatorId][msg.sender][withdrawId];
        require(request.amount > 0, "unknown withdrawal id");
        require(epoch() > request.epoch, "withdrawal not ready");
        delete withdrawals[validatorId][msg.sender][withdrawId];
        emit Withdraw(validatorId, msg.sender, withdrawId, request.amount, epoch());
        pay(request.amount);
        return true;
    }

    function claimRewards(uint64 validatorId) external returns (bool) {
        uint256 rewards = takeRewards(validatorId);
        if (rewards > 0) pay(rewards);
        return true;
    }

    function compound(uint64 validatorId) external returns (bool) {
        uint256 rewards = takeRewards(validatorId);
        if (rewards > 0) add(validatorId, rewards);
        return true;
    }

    function getEpoch() external view returns (uint64, bool) {
        return (epoch(), false);
    }

    function getDelegator(uint64 validatorId, address delegator)
        external
        returns (uint256, uint256, uint256, uint256, uint256, uint64, uint64)
    {
        Delegator memory own = settle(validatorId, delegator);
        return (own.stake, 0, own.rewards, 0, own.nextStake, 0, own.nextEpoch);
    }

    function getWithdrawalRequest(uint64 validatorId, address delegator, uint8 withdrawId)
        external
        view
        returns (uint256, uint256, uint64)
    {
        Withdrawal memory request = withdrawals[validatorId][delegator][withdrawId];
        return (request.amount, 0, request.epoch);
    }

    function getDelegations(address delegator, uint64 startValId)
        external
        view
        returns (bool isDone, uint64 nextValId, uint64[] memory valIds)
    {
        uint64[] memory all = delegations[delegator];
        uint256 count = 0;
        for (uint256 i = 0; i < all.length; i++) if (all[i] >= startValId) count++;
        valIds = new uint64[](count);
        for (uint256 i = 0; i < all.length; i++) if (all[i] >= startValId) valIds[--count] = all[i];
        return (true, 0, valIds);
    }

    function getExecutionValidatorSet(uint32 start)
        external
        pure
        returns (bool isDone, uint32 nextIndex, uint64[] memory valIds)
    {
        uint32 end = start + PAGE < VALIDATORS ? start + PAGE : uint32(VALIDATORS);
        valIds = new uint64[](start < end ? end - start : 0);
        for (uint32 i = 0; i < valIds.length; i++) valIds[i] = start + i + 1;
        return (end == VALIDATORS, end, valIds);
    }

    function getValidator(uint64 validatorId)
        external
        view
        returns (
            address authAddress,
            uint64 flags,
            uint256 stake,
            uint256 accRewardPerToken,
            uint256 commission,
            uint256 unclaimedRewards,
            uint256 consensusStake,
            uint256 consensusCommission,
            uint256 snapshotStake,
            uint256 snapshotCommission,
            bytes memory secpPubkey,
            bytes memory blsPubkey
        )
    {
        if (validatorId > 0 && validatorId <= VALIDATORS) {
            authAddress = address(uint160(0xA0000 + validatorId));
            stake = 10_000_000 ether * uint256(validatorId) + validatorStakes[validatorId];
            commission = 0.01 ether * uint256(validatorId);
            secpPubkey = keyOf(validatorId);
            blsPubkey = new bytes(48);
        }
        return (authAddress, flags, stake, 0, commission, 0, stake, commission, stake, commission, secpPubkey, blsPubkey);
    }

    function add(uint64 validatorId, uint256 amount) private {
        Delegator storage own = settle(validatorId, msg.sender);
        if (!own.known) delegations[msg.sender].push(validatorId);
        own.known = true;
        own.nextStake += amount;
        own.nextEpoch = epoch() + 1;
        validatorStakes[validatorId] += amount;
        emit Delegate(validatorId, msg.sender, amount, own.nextEpoch);
    }

    /// Brings stake and rewards up to the present epoch.
    function settle(uint64 validatorId, address delegator) private returns (Delegator storage own) {
        own = delegators[validatorId][delegator];
        uint64 current = epoch();
        own.rewards += own.stake / 1000 * (current - own.paidEpoch);
        if (own.nextStake > 0 && own.nextEpoch <= current) {
            own.rewards += own.nextStake / 1000 * (current - own.nextEpoch);
            own.stake += own.nextStake;
            own.nextStake = 0;
            own.nextEpoch = 0;
        }
        own.paidEpoch = current;
    }

    function takeRewards(uint64 validatorId) private returns (uint256 rewards) {
        Delegator storage own = settle(validatorId, msg.sender);
        rewards = own.rewards;
        own.rewards = 0;
        if (rewards > 0) emit ClaimRewards(validatorId, msg.sender, rewards, epoch());
    }

    function pay(uint256 amount) private {
        (bool paid, ) = msg.sender.call{value: amount}("");
        require(paid, "transfer failed");
    }

    function epoch() private view returns (uint64) {
        return uint64(block.number / BLOCKS_PER_EPOCH) + 1;
    }

    /// The first points of the curve, so that each is a real key.
    function keyOf(uint64 validatorId) private pure returns (bytes memory key) {
        bytes memory all =
            hex"0279be667ef9dcbbac55a06295ce870b07029bfcdb2dce28d959f2815b16f81798"
            hex"02c6047f9441ed7d6d3045406e95c07cd85c778e4b8cef3ca7abac09b95c709ee5"
            hex"02f9308a019258c31049344f85f89d5229b531c845836f99b08601f113bce036f9"
            hex"02e493dbf1c10d80f3581e4904930b1404cc6c13900ee0758474fa94abe8c4cd13"
            hex"022f8bde4d1a07209355b4a7250a5c5128e88b84bddc619ab7cba8d569b240efe4"
            hex"03fff97bd5755eeea420453a14355235d382f6472f8568a18b2f057a1460297556"
            hex"025cbdf0646e5db4eaa398f365f2ea7a0e3d419b7e0330e39ce92bddedcac4f9bc"
            hex"022f01e5e15cca351daff3843fb70f3c2f0a1bdd05e5af888a67784ef3e10a2a01"
            hex"03acd484e2f0c7f65309ad178a9f559abde09796974c57e714c35f110dfc27ccbe"
            hex"03a0434d9e47f3c86235477c7b1ae6ae5d3442d49b1943c2b752a68e2a47e247c7"
            hex"03774ae7f858a9411e5ef4246b70c65aac5649980be5c17891bbec17895da008cb"
            hex"03d01115d548e7561b15c38f004d734633687cf4419620095bc5b0f47070afe85a"
            hex"03f28773c2d975288bc7d1d205c3748651b075fbc6610e58cddeeddf8f19405aa8"
            hex"03499fdf9e895e719cfd64e67f07d38e3226aa7b63678949e6e49b241a60e823e4"
            hex"02d7924d4f7d43ea965a465ae3095ff41131e5946f3c85f79e44adbcf8e27e080e"
            hex"03e60fce93b59e9ec53011aabc21c23e97b2a31369b87a5ae9c44ee89e2a6dec0a"
            hex"03defdea4cdb677750a420fee807eacf21eb9898ae79b9768766e4faa04a2d4a34"
            hex"025601570cb47f238d2b0286db4a990fa0f3ba28d1a319f5e7cf55c2a2444da7cc"
            hex"022b4ea0a797a443d293ef5cff444f4979f06acfebd7e86d277475656138385b6c"
            hex"024ce119c96e2fa357200b559b2f7dd5a5f02d5290aff74b03f3e471b273211c97"
            hex"02352bbf4a4cdd12564f93fa332ce333301d9ad40271f8107181340aef25be59d5"
            hex"03421f5fc9a21065445c96fdb91c0c1e2f2431741c72713b4b99ddcb316f31e9fc"
            hex"032fa2104d6b38d11b0230010559879124e42ab8dfeff5ff29dc9cdadd4ecacc3f"
            hex"03fe72c435413d33d48ac09c9161ba8b09683215439d62b7940502bda8b202e6ce"
            hex"029248279b09b4d68dab21a9b066edda83263c3d84e09572e269ca0cd7f5453714";
        key = new bytes(33);
        for (uint256 i = 0; i < 33; i++) key[i] = all[(validatorId - 1) * 33 + i];
    }
}
