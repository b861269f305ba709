import { test } from 'vitest'
import other from '../../bitcoin/engine/xpub-sync.bench.ts'
import bench from './account-sync.bench.ts'

test('b', async () => {
  console.log(await bench())
}, 120000)
test('o', async () => {
  console.log(await other())
}, 120000)
