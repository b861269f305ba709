import { equalBytes } from '@noble/curves/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import type { ChainRules } from '../../chain/chain-rules.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import { accountKinds, getOwnScript } from '../own-keys.ts'
import type { ReviewedOutput } from '../review-transaction.ts'

export async function readNewOutputs(
  bytes: Uint8Array,
  changePath: number[] | undefined,
  { currency, rules }: BitcoinApp,
): Promise<ReviewedOutput[]> {
  const changeScript = changePath && (await findChangeScript(changePath, rules))
  const reader = new ByteReader(bytes)
  const outputs = reader.readList(() => {
    const value = BigInt(reader.readUInt64())
    if (currency.id === 'decred') reader.readSlice(2) // the version of the script
    const script = reader.readVarSlice()
    return { value, script, isChange: !!changeScript && equalBytes(script, changeScript) }
  })
  requireData(reader.available === 0)
  return outputs
}

/** Nothing for paths on which no wallet looks for change: the person has to see such an output. */
async function findChangeScript(
  path: number[],
  rules: ChainRules,
): Promise<Uint8Array | undefined> {
  const [purpose = 0, coin = 0, account = 0, branch, ...index] = path
  const kind = accountKinds.find(kind => kind.purpose + HARDENED === purpose)
  const isUsual = Math.min(coin, account) >= HARDENED && branch === 1 && index.length === 1
  return kind && isUsual ? getOwnScript(path, kind.mode, rules) : undefined
}
