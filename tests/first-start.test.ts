import { afterAll, beforeAll, test } from 'vitest'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
})
afterAll(() => world?.end())

test('shows the bridge, the data directory and the connected device', async () => {
  const wallet = await world.start()
  await wallet.sees('ModelTaliso\u00a0Pello\u00a0BFirmware2.2.0')
  await wallet.sees('Version 8')
  await wallet.sees(world.dataDirectory)
})
