// SPDX-License-Identifier: MIT
pragma solidity ^0.8.20;

/// What a rollup takes for publishing a transaction on the chain below it.
contract DataFee {
    uint256 public immutable weiPerByte;

    constructor(uint256 price) {
        weiPerByte = price;
    }

    /// Of a transaction without its signature, which adds 68 bytes at most.
    function getL1Fee(bytes calldata transaction) external view returns (uint256) {
        return (transaction.length + 68) * weiPerByte;
    }
}
