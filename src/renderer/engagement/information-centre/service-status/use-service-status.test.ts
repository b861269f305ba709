import { expect, it } from 'vitest'
import type { StatusIncident } from './service-status.slice.ts'
import { selectIncidents } from './use-service-status.ts'

const incident = (id: string, names: string[], status = 'investigating'): StatusIncident => ({
  id,
  name: id,
  status,
  incident_updates: [],
  components: names.map(name => ({ name })),
})
const incidents = [
  incident('bitcoin', ['Bitcoin (BTC)', 'Swap']),
  incident('cash', ['Bitcoin Cash (BCH)']),
  incident('over', ['Bitcoin (BTC)'], 'resolved'),
  incident('nothing', []),
]

it.each([
  [['btc'], ['bitcoin']],
  [
    ['BTC', 'BCH'],
    ['bitcoin', 'cash'],
  ],
  [[''], []],
  [undefined, ['bitcoin', 'cash', 'nothing']],
])('for %j tells of %j', (tickers, ids) => {
  expect(selectIncidents(incidents, tickers).map(({ id }) => id)).toEqual(ids)
})
