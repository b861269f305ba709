import { expect, test } from 'vitest'
import { checkNode } from './check-node.mjs'

test.each(['18.20.8', '20.2.0', '20.18.10'])('Node %s is told that it is too old', version => {
  expect(() => checkNode(version)).toThrow(`this is Node ${version}`)
})

test.each(['20.19.0', '22.1.0', '100.0.0'])('Node %s will do', version => {
  checkNode(version)
})
