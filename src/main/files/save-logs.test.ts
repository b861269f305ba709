import { afterEach, expect, test } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { mergeLogs } from './save-logs.ts'

afterEach(() => {
  setEnv('EXPORT_MAX_LOGS', 5000)
  setEnv('EXPORT_EXCLUDED_LOG_TYPES', '')
  setEnv('CONFIG_OVERRIDES', {})
})

const at = (second: number) => new Date(Date.UTC(2026, 0, 1, 0, 0, second)).toISOString()

test('the export is one list in order of time, each record with its fields in the same order', () => {
  setEnv('EXPORT_MAX_LOGS', 3)
  setEnv('EXPORT_EXCLUDED_LOG_TYPES', 'hw,apdu')
  const renderer = [
    { id: '1', type: 'bridge', date: at(1), message: 'too old' },
    { zone: 'extra', id: '2', message: 'c', type: 'bridge', date: at(5) },
    { id: '3', type: 'apdu', date: at(6), message: 'excluded' },
  ]
  const main = [
    { date: at(3), id: '1', type: 'db', message: 'a' },
    { message: 'b', date: at(4), id: '2', type: 'db', data: { n: 1 } },
  ]
  const records: object[] = JSON.parse(mergeLogs(renderer, main))
  expect(records.map(record => Object.keys(record).join())).toEqual([
    'date,process,type,message,id',
    'date,process,type,message,data,id',
    'date,process,type,message,id,zone',
  ])
  expect(records).toMatchObject([{ message: 'a' }, { message: 'b' }, { process: 'renderer' }])
})

test('the export holds no secrets, in whatever words', () => {
  const xprv = `xprv9s21ZrQH143K3QTDL4LXw2F7HEK3wJUD2nW2nRk4stbPy6cq3jPPqjiChkVvvNKmPGJxWUtg6LnF5kejMRNNU3TGtRBeJgk33yuGBxrMPHi`
  const record = {
    date: at(1),
    type: 'app',
    message: `my pin code is 482913 and my password is hunter2`,
    data: { nested: [xprv, { password: 'swordfish' }, 'ab'.repeat(32)], kept: 'firmware 2.2.3' },
  }
  const text = mergeLogs([record], [])
  for (const secret of ['482913', 'hunter2', 'swordfish', xprv, 'ab'.repeat(32)]) {
    expect(text).not.toContain(secret)
  }
  expect(text).toContain('firmware 2.2.3')
})

test('the export names the services that are set, without the keys in their addresses', () => {
  const uri = 'https://eth.test/v3/pathkey1?chainid=1&apikey=querykey1'
  const overrides = { config_currency_ethereum: { node: { uri } } }
  setEnv('CONFIG_OVERRIDES', overrides)
  const record = {
    date: at(1),
    type: 'app',
    message: '200 GET https://eth.test/v3/pathkey1/blocks (12ms)',
    data: { env: { CONFIG_OVERRIDES: overrides }, error: 'the key querykey1 is unknown' },
  }
  const text = mergeLogs([record], [])
  expect(text).not.toMatch(/pathkey1|querykey1/)
  expect(text).toContain('GET https://eth.test/…/blocks')
  expect(text).toContain('"uri": "https://eth.test/…"')
})
