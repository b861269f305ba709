// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { getAvatarLetters } from './validator-icon.tsx'
import { ValidatorRow, type ValidatorRowProps } from './validator-row.tsx'

afterEach(cleanup)

const validator = { address: 'TAlice', name: 'Alice' }
const unit = { name: 'vote', code: 'TP', magnitude: 0 }

function show(props: Partial<ValidatorRowProps<typeof validator>>) {
  const calls = { onClick: vi.fn(), onExternalLink: vi.fn(), onUpdateVote: vi.fn() }
  render(
    <SceneSurroundings scheme="light">
      <ValidatorRow validator={validator} title="Alice" unit={unit} {...calls} {...props} />
    </SceneSurroundings>,
  )
  return calls
}

test.each([
  [3, 7, '10'],
  [undefined, 5, '5'],
  [0, 2 ** 53 - 1, '9007199254740991'],
])('with %s votes and %i more available, Max gives %s', (value, maxAvailable, votes) => {
  const { onUpdateVote } = show({ value, maxAvailable, shouldRenderMax: true })
  fireEvent.click(screen.getByText('Max'))
  expect(onUpdateVote).toHaveBeenCalledWith('TAlice', votes)
})

test('the name chooses the validator, the link beside it only opens its page', () => {
  const { onClick, onExternalLink } = show({})
  fireEvent.click(screen.getByRole('link'))
  expect(onExternalLink).toHaveBeenCalledWith('TAlice')
  expect(onClick).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText('Alice'))
  expect(onClick).toHaveBeenCalledWith(validator)
  expect(onExternalLink).toHaveBeenCalledOnce()
})

test.each([
  [undefined, 'false'],
  [0, 'true'],
])('with %s votes, too many votes elsewhere mark the input: %s', (value, invalid) => {
  show({ value, notEnoughVotes: new NotEnoughBalance() })
  expect(screen.getByRole('textbox').getAttribute('aria-invalid')).toBe(invalid)
})

test.each([
  ['alice', 'A'],
  ['©Foo', '©F'],
  ['a©', 'A©'],
  ['🚀rocket', '🚀'],
  ['𝒜lpha', '𝒜'],
  ['', ''],
  [undefined, ''],
])('the avatar of %j is %j', (label, letters) => {
  expect(getAvatarLetters(label)).toBe(letters)
})
