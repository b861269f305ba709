import { HDKey } from '@scure/bip32'
import { type Bench, compare, timeOf } from '../../../../scripts/bench/bench.ts'
import { cryptoFactory } from './currency-codec.ts'
import { WalletDerivationMode } from './wallet-derivation-mode.ts'

const COUNT = 1000
/** The first account of the test vectors of BIP 86. */
const xpub =
  'xpub6BgBgsespWvERF3LHQu6CnqdvfEvtMcQjYrcRzx53QJjSxarj2afYWcLteoGVky7D3UKDP9QyrLprQ3VCECoY49yfdDEHGCtMMj92pReUsQ'

const bench: Bench = async () => {
  const branch = HDKey.fromExtendedKey(xpub).deriveChild(0)
  const deriveKeys = () => {
    for (let index = 0; index < COUNT; index++) branch.deriveChild(index)
  }
  for (const mode of Object.values(WalletDerivationMode)) {
    await compare({
      what: `${COUNT} ${mode} addresses derived and written`,
      ours: () => timeOf(() => deriveAddresses(mode)),
      against: '@scure/bip32, keys alone',
      theirs: () => timeOf(deriveKeys),
      aim: 2,
    })
  }
}
export default bench

async function deriveAddresses(mode: WalletDerivationMode): Promise<void> {
  const codec = cryptoFactory('bitcoin')
  for (let index = 0; index < COUNT; index++) await codec.getAddress(mode, xpub, 0, index)
}
