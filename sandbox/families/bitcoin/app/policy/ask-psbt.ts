import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { PsbtInputKey } from '#coins/bitcoin/psbt/psbt-key-types.ts'
import { getPsbtField, type PsbtMap } from '#coins/bitcoin/psbt/psbt-maps.ts'
import { checkPsbtMaps } from '#coins/bitcoin/psbt/psbt-rules.ts'
import { PsbtVersion2 } from '#coins/bitcoin/psbt/psbt-version2.ts'
import { requireData } from '../bitcoin-app.ts'
import { type Asking, askList, askMap, readListCommitment } from './questions.ts'

const lockTimes = [PsbtInputKey.REQUIRED_TIME_LOCKTIME, PsbtInputKey.REQUIRED_HEIGHT_LOCKTIME]

/** Reads a whole PSBT, of which the request holds only the commitments. */
export function* askPsbt(request: ByteReader): Asking<PsbtVersion2> {
  const global = yield* askMap(request)
  const inputs = yield* askMaps(request)
  const outputs = yield* askMaps(request)
  const maps = { global, inputs, outputs }
  checkPsbtMaps(maps, 2)
  const psbt = new PsbtVersion2(maps)
  requireData(psbt.getGlobalInputCount() === inputs.length)
  requireData(psbt.getGlobalOutputCount() === outputs.length)
  // With one of these the transaction would have another lock time than the global one.
  requireData(inputs.every(map => lockTimes.every(keyType => !getPsbtField(map, keyType))))
  return psbt
}

function* askMaps(request: ByteReader): Asking<PsbtMap[]> {
  const maps: PsbtMap[] = []
  for (const commitment of yield* askList(readListCommitment(request)))
    maps.push(yield* askMap(new ByteReader(commitment)))
  return maps
}
