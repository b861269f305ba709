/**
 * Stands for `poseidon-lite` in the page: half a megabyte of tables, which the chain's library only
 * needs for accounts without a key. The wallet has none.
 */
function refuse(): never {
  throw new Error('Accounts without a key are not supported')
}

export {
  refuse as poseidon1,
  refuse as poseidon2,
  refuse as poseidon3,
  refuse as poseidon4,
  refuse as poseidon5,
  refuse as poseidon6,
  refuse as poseidon7,
  refuse as poseidon8,
  refuse as poseidon9,
  refuse as poseidon10,
  refuse as poseidon11,
  refuse as poseidon12,
  refuse as poseidon13,
  refuse as poseidon14,
  refuse as poseidon15,
  refuse as poseidon16,
}
