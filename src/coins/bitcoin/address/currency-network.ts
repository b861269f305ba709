/** How a chain writes its keys and addresses. */
export type CurrencyNetwork = {
  name: string
  messagePrefix: string
  /** Version numbers of extended keys. */
  bip32: { public: number; private: number }
  /** Versions of base58 addresses; one above 255 takes two bytes. */
  pubKeyHash: number
  scriptHash: number
  wif: number
  /** The outputs of a chain without segwit are anyone's, once they are written as segwit ones. */
  hasSegwit?: boolean
  /** What segwit addresses begin with, on chains where the wallet pays them. */
  bech32?: string
  /** Of segwit addresses that can be paid; 0 unless given. */
  highestWitnessVersion?: number
  /** What cash addresses begin with, on chains that have them in place of base58. */
  cashPrefix?: string
  /** Hashes keys and checksums; SHA-256 unless given. */
  hash?: (bytes: Uint8Array) => Uint8Array
  /** Follows every output script. */
  scriptSuffix?: Uint8Array
  /** Some addresses belong to the chain though this wallet cannot pay them. */
  hasOtherAddresses?: boolean
  /** Bytes of a signed transaction beyond those that Bitcoin's would have, and of its parts. */
  formatBytes?: { frame: number; input: number; output: number }
  /** In satoshis. Chains without one derive it from the relay fee. */
  dustThreshold?: number
  /** So many blocks before new coins can be spent; 100 unless given. */
  coinbaseMaturity?: number
}
