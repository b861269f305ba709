import { ByteReader } from '../bytes/byte-reader.ts'
import { PsbtInputKey, PsbtOutputKey } from './psbt-key-types.ts'
import { getPsbtKeyType, type PsbtMap, readGlobalMap, writePsbtMaps } from './psbt-maps.ts'
import type { PsbtVersion2 } from './psbt-version2.ts'

const transactionFields: Record<'inputs' | 'outputs', number[]> = {
  inputs: [PsbtInputKey.PREVIOUS_TXID, PsbtInputKey.OUTPUT_INDEX, PsbtInputKey.SEQUENCE],
  outputs: [PsbtOutputKey.AMOUNT, PsbtOutputKey.SCRIPT],
}

/**
 * Writes in version 0 what was made from a PSBT of that version. The transaction has not changed, so
 * it is taken from the original.
 */
export function writePsbtV0({ maps }: PsbtVersion2, original: Uint8Array): Uint8Array {
  return writePsbtMaps({
    global: readGlobalMap(new ByteReader(original)),
    inputs: maps.inputs.map(map => omitFields(map, transactionFields.inputs)),
    outputs: maps.outputs.map(map => omitFields(map, transactionFields.outputs)),
  })
}

function omitFields(map: PsbtMap, keyTypes: number[]): PsbtMap {
  return new Map([...map].filter(([key]) => !keyTypes.includes(getPsbtKeyType(key))))
}
