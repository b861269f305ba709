// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ChangeEvent, useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import { Bell } from '../icons/icon-set.tsx'
import { ActionButton } from './action-button.tsx'
import { AddressInput } from './address-input.tsx'
import { Checkbox } from './checkbox.tsx'
import { Link } from './link.tsx'
import { MediaButton } from './media-button.tsx'
import { Switch } from './switch.tsx'
import { TextInput } from './text-input.tsx'
import { TileButton } from './tile-button.tsx'
import { KitTooltip, KitTooltipContent, KitTooltipTrigger } from './tooltip.tsx'

afterEach(cleanup)

test('a form reset returns a check box to where it began, and says so', async () => {
  const onCheckedChange = vi.fn<(checked: boolean) => void>()
  render(
    <form aria-label="form">
      <Checkbox defaultChecked onCheckedChange={onCheckedChange} />
    </form>,
  )
  const input = screen.getByRole<HTMLInputElement>('checkbox')
  fireEvent.click(input)
  await vi.waitFor(() => expect(input.dataset.state).toBe('unchecked'))

  screen.getByRole<HTMLFormElement>('form').reset()
  await vi.waitFor(() => expect(input.dataset.state).toBe('checked'))
  expect(input.checked).toBe(true)
  expect(onCheckedChange.mock.calls).toEqual([[false], [true]])
})

test('a switch whose owner refuses the change stays as it is', () => {
  const onChange = vi.fn<(selected: boolean) => void>()
  render(<Switch selected={false} onChange={onChange} />)
  const input = screen.getByRole<HTMLInputElement>('switch')
  fireEvent.click(input)
  fireEvent.click(input)
  expect(onChange.mock.calls).toEqual([[true], [true]])
  expect(input.dataset.state).toBe('unchecked')
  expect(input.checked).toBe(false)
})

test('a disabled scope reaches everything that can be pressed or filled in', () => {
  const onClick = vi.fn<() => void>()
  render(
    <DisabledProvider value={{ disabled: true }}>
      <ActionButton onClick={onClick}>Action</ActionButton>
      <TileButton icon={Bell} onClick={onClick}>
        Tile
      </TileButton>
      <TileButton icon={Bell} onClick={onClick} asChild>
        <a href="#tile">Tile that leads on</a>
      </TileButton>
      <MediaButton onClick={onClick} asChild>
        <a href="#media">Media that leads on</a>
      </MediaButton>
      <Link href="#link" onClick={onClick}>
        Leads on
      </Link>
      <Checkbox />
      <TextInput />
    </DisabledProvider>,
  )
  for (const element of [...screen.getAllByRole('button'), ...screen.getAllByRole('link')])
    fireEvent.click(element)
  expect(onClick).not.toHaveBeenCalled()
  expect(location.hash).toBe('')
  expect(screen.getByRole('checkbox').matches(':disabled')).toBe(true)
  expect(screen.getByRole('textbox').matches(':disabled')).toBe(true)
})

test('a loading button keeps the focus but neither acts nor sends its form', () => {
  const act = vi.fn<() => void>()
  render(
    <form onSubmit={act}>
      <ActionButton type="submit" loading onClick={act}>
        Send
      </ActionButton>
    </form>,
  )
  const button = screen.getByRole('button', { name: 'Send', busy: true })
  button.focus()
  fireEvent.click(button)
  expect(act).not.toHaveBeenCalled()
  expect(document.activeElement).toBe(button)
})

function ControlledField({ onClear }: { onClear(): void }) {
  const [name, setName] = useState('Savings')
  const follow = (event: ChangeEvent<HTMLInputElement>) => setName(event.target.value)
  return <TextInput value={name} onChange={follow} onClear={onClear} maxCount={20} />
}

test('the clear button empties a field that its owner controls', () => {
  const onClear = vi.fn<() => void>()
  render(<ControlledField onClear={onClear} />)
  const input = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.click(screen.getByRole('button'))
  expect(input.value).toBe('')
  expect(screen.getByText('0/20')).toBeTruthy()
  expect(onClear).toHaveBeenCalledOnce()
  expect(document.activeElement).toBe(input)
})

test('an address field offers the QR code unless it is given something else', () => {
  const field = { prefix: '', hideClearButton: true, onQrCodeClick: vi.fn<() => void>() }
  const { container, rerender } = render(<AddressInput {...field} />)
  fireEvent.click(screen.getByRole('button'))
  expect(field.onQrCodeClick).toHaveBeenCalledOnce()
  expect(container.textContent).toBe('')

  rerender(<AddressInput {...field} suffix="Paste" />)
  expect(screen.queryByRole('button')).toBeNull()
  expect(container.textContent).toBe('Paste')
})

test('an external link opens elsewhere, unless it is the caller’s own element', () => {
  render(
    <>
      <Link href="https://example.com/" isExternal>
        Ours
      </Link>
      <Link isExternal asChild>
        <a href="https://example.com/">Theirs</a>
      </Link>
    </>,
  )
  const [ours, theirs] = screen.getAllByRole<HTMLAnchorElement>('link')
  expect([ours?.target, ours?.rel]).toEqual(['_blank', 'noopener noreferrer'])
  expect([theirs?.target, theirs?.textContent]).toEqual(['', 'Theirs'])
})

test.each([true, false])(
  'a tooltip outlives a press on its button only if that is disabled: %s',
  async isDisabled => {
    render(
      <KitTooltip>
        <KitTooltipTrigger>
          <ActionButton aria-disabled={isDisabled}>Save</ActionButton>
        </KitTooltipTrigger>
        <KitTooltipContent>Not on this network</KitTooltipContent>
      </KitTooltip>,
    )
    const button = screen.getByRole('button')
    fireEvent.focus(button)
    expect(screen.getByRole('tooltip')).toBeTruthy()
    await new Promise(resolve => setTimeout(resolve)) // from then on it notices presses beside it
    fireEvent.pointerDown(button)
    fireEvent.click(button)
    expect(!!screen.queryByRole('tooltip')).toBe(isDisabled)
  },
)
