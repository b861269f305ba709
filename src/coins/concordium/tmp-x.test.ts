import { test } from 'vitest'
import { openTestWallet } from '#sandbox/test-wallet.ts'
test('x', async () => {
  const w = await openTestWallet('concordium')
  const [a] = await w.scan()
  console.log(JSON.stringify(a?.operations.map(o => [o.type, o.hash.slice(0, 6), o.value, o.date, o.subOperations?.map(s => [s.type, s.value])])), JSON.stringify(a?.subAccounts?.map(s => [s.token.id, s.operations.length])))
  await w.sandbox.stop()
})
