import { bech32m } from '@scure/base'
import { expect, test } from 'vitest'
import { classifyZcashAddress, isValidZcashAddress } from './classify-address.ts'
import { f4jumbleInverse } from './f4jumble.ts'
import { decodeUnifiedAddress, encodeUnifiedAddress } from './unified-address.ts'

// Made by other wallets. Their checksums and their padding only fit when every byte is read right.
const withOrchard =
  'u1pg2aaph7jp8rpf6yhsza25722sg5fcn3vaca6ze27hqjw7jvvhhuxkpcg0ge9xh6drsgdkda8qjq5chpehkcpxf87rnjryjqwymdheptpvnljqqrjqzjwkc2ma6hcq666kgwfytxwac8eyex6ndgr6ezte66706e3vaqrd25dzvzkc69kw0jgywtd0cmq52q5lkw6uh7hyvzjse8ksx'
const onlyOrchard =
  'u1ddnjsdcpm36r6aq79n3s68shjweksnmwtdltrh046s8m6xcws9ygyawalxx8n6hg6vegk0wh8zjnafxgh6msppjsljvyt0ynece3lvm0'
const onlySapling =
  'u1l9f0l4348negsncgr9pxd9d3qaxagmqv3lnexcplmufpq7muffvfaue6ksevfvd7wrz7xrvn95rc5zjtn7ugkmgh5rnxswmcj30y0pw52pn0zjvy38rn2esfgve64rj5pcmazxgpyuj'
const testnetSapling =
  'utest10c5kutapazdnf8ztl3pu43nkfsjx89fy3uuff8tsmxm6s86j37pe7uz94z5jhkl49pqe8yz75rlsaygexk6jpaxwx0esjr8wm5ut7d5s'

test.each([
  [withOrchard, [0, 2, 3]],
  [onlyOrchard, [3]],
  [onlySapling, [0, 2]],
])('reads the receivers of %s', (address, types) => {
  const receivers = decodeUnifiedAddress(address, 'mainnet') ?? []
  expect(receivers.map(({ type }) => type)).toEqual(types)
  expect(encodeUnifiedAddress(receivers, 'mainnet')).toBe(address)
})

test('a viewing key of the official library, which is longer than one hash, unmixes', () => {
  const key =
    'uview13258q07j0xa7jm506kfa0d8ee9p4eyjujqpldhfhyljj5cvh7c9tdxvnjjxjypwek0lf59ueksvu5ygnngfz53dt43hk02w7yhcameewgpdp6d3r9sf7ectu5kdehej800gltwwhm2ctslnvp6xf5dag0hujwj7uffulsk76pfs5lvu90s4vxsr0h0dvgj5dtsxddmv82wgx4qzvlfd5sjj66nadg5wyxl5dxd5a2nxy4gw92zw9npaa8xlkmranrnedwwendyzzjfqh2pqeq6vq78uht704damae5kuzuqfhf00fcwl2rgkpauudzcen6z8alsmw48mnw5528yu3a57q6el0xt8msuszcmjmhe6cmrhu0hw26p09q6utx76mpw5z5rrw77vw56l6emw9966e3p0rmulnqmy5q934frj3x92603urwuv5mzq68pvpuqz7x7za4us8wp3lcuxcg6secd82gttqysautgs7fxz96x7vgq32690'
  const bytes = f4jumbleInverse(
    bech32m.fromWords(bech32m.decode(key as `${string}1${string}`, false).words),
  )
  expect(new TextDecoder().decode(bytes.slice(-16))).toBe('uview'.padEnd(16, '\0'))
})

const invalid = { error: 'invalid-address' }
test.each([
  [withOrchard, { type: 'private' }],
  [onlySapling, { error: 'sapling-unsupported' }],
  [testnetSapling, invalid],
  [onlyOrchard.replace('ddn', 'ddm'), invalid],
  ['', invalid],
])('classifies %s', (address, found) => {
  expect(classifyZcashAddress(address, 'mainnet')).toEqual(found)
  expect(isValidZcashAddress(address)).toBe('type' in found)
})

test('transparent addresses are checked as those of the Bitcoin family', () => {
  expect(isValidZcashAddress('t1XVXWCvpMgBvUaed4XDqWtgQgJSu1Ghz7F')).toBe(true)
  expect(isValidZcashAddress('t1XVXWCvpMgBvUaed4XDqWtgQgJSu1Ghz7G')).toBe(false)
  expect(classifyZcashAddress(testnetSapling, 'testnet')).toEqual({ error: 'sapling-unsupported' })
})
