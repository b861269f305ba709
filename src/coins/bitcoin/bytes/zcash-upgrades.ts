import { ByteWriter } from './byte-writer.ts'

/** The first 4 bytes of a transaction of version 6. */
export const ZCASH_V6_VERSION = Uint8Array.of(0x06, 0x00, 0x00, 0x80)

/** On the main network, latest first. Transactions are signed for the rules of one upgrade. */
const networkUpgrades = [
  { name: 'NU6_3', activationHeight: 3428143, branchId: 0x37a5165b },
  { name: 'NU6_2', activationHeight: 3364600, branchId: 0x5437f330 },
  { name: 'NU6_1', activationHeight: 3146400, branchId: 0x4dec4df0 },
  { name: 'NU6', activationHeight: 2726400, branchId: 0xc8e71055 },
  { name: 'NU5', activationHeight: 1687104, branchId: 0xc2d6d0b4 },
  { name: 'CANOPY', activationHeight: 1046400, branchId: 0xe9ff75a6 },
  { name: 'HEARTWOOD', activationHeight: 903000, branchId: 0xf5b9230b },
  { name: 'BLOSSOM', activationHeight: 653600, branchId: 0x2bb40e60 },
  { name: 'SAPLING', activationHeight: 419200, branchId: 0x76b809bb },
  { name: 'OVERWINTER', activationHeight: 0, branchId: 0x5ba81b19 },
]

/** As transactions hold it. Without a height, that of the latest upgrade. */
export function zcashBranchIdForHeight(height?: number): Uint8Array {
  const reached = networkUpgrades.find(
    ({ activationHeight }) => !height || height >= activationHeight,
  )
  return new ByteWriter().writeUInt32(reached?.branchId ?? 0).buffer()
}
