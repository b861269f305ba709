// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { TextInput } from '../../norva/controls/text-input.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { InputField } from './input-field.tsx'

it.each([
  ['older', (text?: string) => <InputField error={text ? new Error(text) : undefined} />],
  ['newer', (text?: string) => <TextInput helperText={text} status="error" />],
])('the %s field has its message spoken: what speaks it is there before', (_look, draw) => {
  supplyFakeHost()
  const surround = (text?: string) => (
    <SceneSurroundings scheme="light">{draw(text)}</SceneSurroundings>
  )
  const { container, rerender } = render(surround())
  const region = container.querySelector('[aria-live=polite]')
  expect(region?.textContent).toBe('')
  rerender(surround('Wrong password'))
  expect(region?.isConnected).toBe(true)
  expect(region?.textContent).not.toBe('')
})
