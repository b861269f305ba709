import { expect, it } from 'vitest'
import { readNewSendFlowFeature } from './use-new-send-flow-feature.ts'

const flag = (families: unknown, excludedCurrencyIds?: unknown, enabled = true) => ({
  enabled,
  params: { families, excludedCurrencyIds },
})

it.each([
  [flag(['xrp']), ['xrp', 'ripple'], true],
  [flag(['xrp']), ['evm'], false],
  [flag(['xrp']), [], true],
  [flag(['xrp'], ['ripple']), ['xrp', 'ripple'], false],
  [flag(['xrp'], 'ripple'), ['xrp', 'ripple'], true],
  [flag([]), [], false],
  [flag('xrp'), ['xrp'], false],
  [flag(['xrp'], [], false), ['xrp'], false],
  [undefined, [], false],
])('%j opens the newer dialog for %j: %s', (feature, [family, currencyId], isOpen) => {
  expect(readNewSendFlowFeature(feature).isEnabledForFamily(family, currencyId)).toBe(isOpen)
})
