import { sha256 } from '@noble/hashes/sha2.js'
import { expect, test } from 'vitest'
import { DeviceQuestion } from '../device-codes.ts'
import { DeviceRequestInterpreter } from './device-request-interpreter.ts'
import { hashLeaf, MerkleTree } from './merkle-tree.ts'

const { GET_PREIMAGE, GET_MERKLE_LEAF_PROOF, GET_MERKLE_LEAF_INDEX, GET_MORE_ELEMENTS } =
  DeviceQuestion

const elements = Array.from({ length: 129 }, (_, index) => Uint8Array.of(index))
const root = MerkleTree.fromElements(elements).getRoot()
const preimage = new Uint8Array(300).fill(7)

function ask(...questions: number[][]): Uint8Array | undefined {
  const interpreter = new DeviceRequestInterpreter()
  interpreter.addKnownList(elements)
  interpreter.addKnownPreimage(preimage)
  return questions.map(question => interpreter.execute(Uint8Array.from(question))).at(-1)
}

const askPreimage = [GET_PREIMAGE, 0, ...sha256(preimage)]
const askMore = [GET_MORE_ELEMENTS]

test('an answer fills one APDU, and the rest follows when it is asked for', () => {
  expect(ask(askPreimage)).toEqual(Uint8Array.of(0xfd, 44, 1, 251, ...preimage.slice(0, 251)))
  expect(ask(askPreimage, askMore)).toEqual(Uint8Array.of(49, 1, ...preimage.slice(251)))
  const askProof = [GET_MERKLE_LEAF_PROOF, ...root, 129, 3]
  expect(ask(askProof)?.slice(32, 34)).toEqual(Uint8Array.of(8, 6))
  expect(ask(askProof, askMore)?.slice(0, 2)).toEqual(Uint8Array.of(2, 32))
})

test('the device finds an element by its hash', () => {
  const find = (element: number) =>
    ask([GET_MERKLE_LEAF_INDEX, ...root, ...hashLeaf(Uint8Array.of(element))])
  expect([find(128), find(129)]).toEqual([Uint8Array.of(1, 128), Uint8Array.of(0, 0)])
})

test.each([
  ['nothing', [[]], 'Unexpected empty command'],
  ['an unknown code', [[0x77]], 'Unexpected command code 119'],
  ['more of nothing', [askMore], 'No elements to get'],
  ['an unknown preimage', [[GET_PREIMAGE, 0, ...root]], 'Requested unknown preimage for: '],
  ['a short hash', [[GET_PREIMAGE, 0, 1]], 'Invalid request, unexpected trailing data'],
  ['a leaf past the end', [[GET_MERKLE_LEAF_PROOF, ...root, 129, 129]], 'Invalid index or tree'],
  ['half a position', [[GET_MERKLE_LEAF_PROOF, ...root, 129, 0xfd]], "couldn't parse tree_size"],
  [
    'a proof before the rest of a preimage',
    [askPreimage, [GET_MERKLE_LEAF_PROOF, ...root, 129, 0]],
    'This command should not execute when the queue is not empty.',
  ],
])('a device that asks for %s gets no answer', (_, questions, message) => {
  expect(() => ask(...questions)).toThrow(message)
})
