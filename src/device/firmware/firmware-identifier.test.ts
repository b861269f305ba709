import { expect, test } from 'vitest'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { formatHashName } from './firmware-identifier.ts'

const hash = 'abcdef0123456789abcdef0123456789'

test.each<[DeviceModelId | undefined, string, string[]]>([
  ['pelloA', '1.6.0', ['ABCDEF0123456789', 'ABCDEF0123456789']],
  ['pelloA', '1.5.5', ['ABCD', '...', '6789']],
  ['pelloC', '2.2.0-rc1', ['ABCDEF0123456789A', 'BCDEF0123456789']],
  ['kyra', '1.0.0', [hash.toUpperCase()]],
  ['umbra', '2.1.1', ['ABCD', '...', '6789']],
  [undefined, '1.0.0', ['ABCD', '...', '6789']],
])('%s with %s shows the identifier in its own groups', (modelId, version, groups) => {
  expect(formatHashName(hash, modelId, { version })).toEqual(groups)
})
