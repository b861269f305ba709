import { HDKey } from '@scure/bip32'
import { type Bench, median, timeOf } from '../../../../scripts/bench/bench.ts'
import { WalletDerivationMode } from '../model/wallet-derivation-mode.ts'
import { cryptoFactory } from './currency-codec.ts'

const COUNT = 1000
/** The first account of the test vectors of BIP 86. */
const xpub =
  'xpub6BgBgsespWvERF3LHQu6CnqdvfEvtMcQjYrcRzx53QJjSxarj2afYWcLteoGVky7D3UKDP9QyrLprQ3VCECoY49yfdDEHGCtMMj92pReUsQ'

const bench: Bench = async () => {
  const branch = HDKey.fromExtendedKey(xpub).deriveChild(0)
  const theirs = await median(() =>
    timeOf(() => {
      for (let index = 0; index < COUNT; index++) branch.deriveChild(index)
    }),
  )
  const measurements = []
  for (const mode of Object.values(WalletDerivationMode)) {
    const ours = await median(() => timeOf(() => deriveAddresses(mode)))
    const what = `${COUNT} ${mode} addresses derived and written`
    measurements.push({ what, ours, against: '@scure/bip32, keys alone', theirs })
  }
  return measurements
}
export default bench

async function deriveAddresses(mode: WalletDerivationMode): Promise<void> {
  const codec = cryptoFactory('bitcoin')
  for (let index = 0; index < COUNT; index++) await codec.getAddress(mode, xpub, 0, index)
}
