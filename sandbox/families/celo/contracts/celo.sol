// SPDX-License-Identifier: MIT
pragma solidity ^0.8.20;

// Stand-ins for Celo's core contracts, with their public interfaces. An epoch has a minute, and
// what is unlocked can be withdrawn after two.

contract Registry {
    mapping(bytes32 => address) addresses;

    constructor(address accounts, address lockedGold, address election) {
        addresses[keccak256("Accounts")] = accounts;
        addresses[keccak256("LockedGold")] = lockedGold;
        addresses[keccak256("Election")] = election;
    }

    function getAddressForString(string calldata identifier) external view returns (address) {
        return addresses[keccak256(bytes(identifier))];
    }
}

contract Accounts {
    mapping(address => bool) public isAccount;

    function createAccount() external returns (bool) {
        require(!isAccount[msg.sender], "Account exists");
        isAccount[msg.sender] = true;
        return true;
    }

    function voteSignerToAccount(address signer) external view returns (address) {
        require(isAccount[signer], "Must first register address with Account.createAccount");
        return signer;
    }
}

contract LockedGold {
    struct Withdrawal {
        uint256 value;
        uint256 time;
    }

    uint256 constant UNLOCKING_PERIOD = 2 minutes;
    Accounts immutable accounts;
    address immutable election;
    mapping(address => uint256) public getAccountNonvotingLockedGold;
    mapping(address => uint256) public getAccountTotalLockedGold;
    mapping(address => Withdrawal[]) withdrawals;

    constructor(Accounts itsAccounts, address itsElection) {
        accounts = itsAccounts;
        election = itsElection;
    }

    function lock() external payable {
        require(accounts.isAccount(msg.sender), "Must first register address with Account.createAccount");
        getAccountNonvotingLockedGold[msg.sender] += msg.value;
        getAccountTotalLockedGold[msg.sender] += msg.value;
    }

    function unlock(uint256 value) external {
        require(value > 0 && getAccountNonvotingLockedGold[msg.sender] >= value, "Not enough unlockable celo");
        getAccountNonvotingLockedGold[msg.sender] -= value;
        getAccountTotalLockedGold[msg.sender] -= value;
        withdrawals[msg.sender].push(Withdrawal(value, block.timestamp + UNLOCKING_PERIOD));
    }

    function withdraw(uint256 index) external {
        Withdrawal[] storage own = withdrawals[msg.sender];
        require(index < own.length, "Bad pending withdrawal index");
        Withdrawal memory chosen = own[index];
        require(block.timestamp >= chosen.time, "Pending withdrawal not available");
        own[index] = own[own.length - 1];
        own.pop();
        (bool paid, ) = msg.sender.call{value: chosen.value}("");
        require(paid, "the owner takes no coins");
    }

    function getPendingWithdrawals(address account)
        external
        view
        returns (uint256[] memory values, uint256[] memory times)
    {
        require(accounts.isAccount(account), "Unknown account");
        Withdrawal[] memory own = withdrawals[account];
        values = new uint256[](own.length);
        times = new uint256[](own.length);
        for (uint256 i = 0; i < own.length; i++) (values[i], times[i]) = (own[i].value, own[i].time);
    }

    function useForVotes(address account, uint256 value) external {
        require(msg.sender == election && getAccountNonvotingLockedGold[account] >= value, "Nonvoting balance too low");
        getAccountNonvotingLockedGold[account] -= value;
    }

    function takeBackVotes(address account, uint256 value) external {
        require(msg.sender == election, "Only Election");
        getAccountNonvotingLockedGold[account] += value;
    }
}

contract Election {
    struct Votes {
        uint256 pending;
        uint256 active;
        uint256 epoch;
    }

    uint256 constant MOST_VOTES = 1_000_000 ether;
    uint256 public constant maxNumGroupsVotedFor = 10;
    LockedGold immutable lockedGold;
    address[] groups;
    mapping(address => uint256) public getTotalVotesForGroup;
    mapping(address => address[]) votedFor;
    mapping(address => mapping(address => Votes)) votes;

    constructor(LockedGold itsLockedGold, address[] memory itsGroups, uint256[] memory itsVotes) {
        lockedGold = itsLockedGold;
        groups = itsGroups;
        for (uint256 i = 0; i < groups.length; i++) getTotalVotesForGroup[groups[i]] = itsVotes[i];
    }

    function vote(address group, uint256 value, address lesser, address greater) external returns (bool) {
        require(canReceiveVotes(group, value), "Group cannot receive votes");
        Votes storage own = votes[group][msg.sender];
        if (own.pending + own.active == 0) votedFor[msg.sender].push(group);
        require(votedFor[msg.sender].length <= maxNumGroupsVotedFor, "Voted for too many groups");
        own.pending += value;
        own.epoch = epoch();
        lockedGold.useForVotes(msg.sender, value);
        move(group, getTotalVotesForGroup[group] + value, lesser, greater);
        return true;
    }

    function activate(address group) external returns (bool) {
        require(hasActivatablePendingVotes(msg.sender, group), "Pending vote epoch not passed");
        Votes storage own = votes[group][msg.sender];
        own.active += own.pending;
        own.pending = 0;
        return true;
    }

    function revokePending(address group, uint256 value, address lesser, address greater, uint256 index)
        external
        returns (bool)
    {
        require(votes[group][msg.sender].pending >= value, "Vote value larger than pending votes");
        votes[group][msg.sender].pending -= value;
        return revoke(group, value, lesser, greater, index);
    }

    function revokeActive(address group, uint256 value, address lesser, address greater, uint256 index)
        external
        returns (bool)
    {
        require(votes[group][msg.sender].active >= value, "Vote value larger than active votes");
        votes[group][msg.sender].active -= value;
        return revoke(group, value, lesser, greater, index);
    }

    function revoke(address group, uint256 value, address lesser, address greater, uint256 index)
        private
        returns (bool)
    {
        require(value > 0, "Vote value cannot be zero");
        address[] storage own = votedFor[msg.sender];
        require(index < own.length && own[index] == group, "Bad index");
        if (votes[group][msg.sender].pending + votes[group][msg.sender].active == 0) {
            own[index] = own[own.length - 1];
            own.pop();
        }
        lockedGold.takeBackVotes(msg.sender, value);
        move(group, getTotalVotesForGroup[group] - value, lesser, greater);
        return true;
    }

    /// The groups stand in the order of their votes, and whoever moves one names its new neighbours.
    function move(address group, uint256 total, address lesser, address greater) private {
        uint256 below = getTotalVotesForGroup[lesser];
        uint256 above = greater == address(0) ? type(uint256).max : getTotalVotesForGroup[greater];
        require(lesser != group && greater != group && below <= total && total <= above, "invalid keys");
        for (uint256 i = 0; i < groups.length; i++) {
            uint256 other = getTotalVotesForGroup[groups[i]];
            require(groups[i] == group || other <= below || other >= above, "invalid keys");
        }
        getTotalVotesForGroup[group] = total;
    }

    function canReceiveVotes(address group, uint256 value) public view returns (bool) {
        return isEligible(group) && getTotalVotesForGroup[group] + value <= MOST_VOTES;
    }

    function hasActivatablePendingVotes(address account, address group) public view returns (bool) {
        Votes memory own = votes[group][account];
        return own.pending > 0 && own.epoch < epoch();
    }

    function getNumVotesReceivable(address group) external view returns (uint256) {
        return isEligible(group) ? MOST_VOTES : 0;
    }

    function getGroupsVotedForByAccount(address account) external view returns (address[] memory) {
        return votedFor[account];
    }

    function getPendingVotesForGroupByAccount(address group, address account) external view returns (uint256) {
        return votes[group][account].pending;
    }

    function getActiveVotesForGroupByAccount(address group, address account) external view returns (uint256) {
        return votes[group][account].active;
    }

    function getEligibleValidatorGroups() external view returns (address[] memory) {
        return groups;
    }

    function getTotalVotesForEligibleValidatorGroups() external view returns (address[] memory, uint256[] memory values) {
        values = new uint256[](groups.length);
        for (uint256 i = 0; i < groups.length; i++) values[i] = getTotalVotesForGroup[groups[i]];
        return (groups, values);
    }

    function isEligible(address group) private view returns (bool) {
        for (uint256 i = 0; i < groups.length; i++) if (groups[i] == group) return true;
        return false;
    }

    function epoch() private view returns (uint256) {
        return block.timestamp / 1 minutes;
    }
}
