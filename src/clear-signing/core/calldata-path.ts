/** A field of the transaction itself. */
export type ContainerPath = 'FROM' | 'TO' | 'VALUE'

export type DataPathLeafType = 'ARRAY_LEAF' | 'TUPLE_LEAF' | 'STATIC_LEAF' | 'DYNAMIC_LEAF'

/** One step through ABI-encoded calldata. Offsets, sizes and bounds count words of 32 bytes. */
export type DataPathElement =
  | { type: 'TUPLE'; offset: number }
  | { type: 'ARRAY'; itemSize: number; start?: number; end?: number }
  | { type: 'REF' }
  | { type: 'LEAF'; leafType: DataPathLeafType }
  | { type: 'SLICE'; start?: number; end?: number }

/** Where a value of a contract call stands. */
export type GenericPath = ContainerPath | DataPathElement[]
