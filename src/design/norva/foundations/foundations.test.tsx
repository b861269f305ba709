// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { type ReactNode, useRef } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { getClickableProps } from './clickable-props.ts'
import { DisabledProvider, useDisabledContext } from './disabled-scope.tsx'
import { createSafeContext } from './safe-context.tsx'
import { ThemeProvider, useTheme } from './theme-provider.tsx'
import { useControllableState } from './use-controllable-state.ts'
import { useFormReset } from './use-form-reset.ts'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

test('the theme follows the system until it is told otherwise', () => {
  const scheme = <SchemeName />
  const query = Object.assign(new EventTarget(), { matches: false })
  vi.stubGlobal('matchMedia', () => query)
  const { container, rerender } = render(<ThemeProvider>{scheme}</ThemeProvider>)
  expect(document.documentElement.className).toBe('light')

  query.matches = true
  act(() => {
    query.dispatchEvent(new Event('change'))
  })
  expect(document.documentElement.className).toBe('dark')
  expect(container.textContent).toBe('dark')

  rerender(<ThemeProvider colorScheme="light">{scheme}</ThemeProvider>)
  expect(document.documentElement.className).toBe('light')
})

test('a named context says what is missing, and hands on an equal value unchanged', () => {
  const [TabsProvider, useTabs] = createSafeContext<{ open: string }>('Tabs')
  const required = { consumerName: 'Tab', contextRequired: true }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(() => renderHook(() => useTabs(required))).toThrow('Tab must be used within Tabs')

  let open = 'first'
  const wrapper = ({ children }: { children: ReactNode }) => (
    <TabsProvider value={{ open }}>{children}</TabsProvider>
  )
  const { result, rerender } = renderHook(() => useTabs(required), { wrapper })
  const before = result.current
  rerender()
  expect(result.current).toBe(before)
  open = 'second'
  rerender()
  expect(result.current).toEqual({ open: 'second' })
})

test.each([
  { own: undefined, scope: undefined, expected: false },
  { own: true, scope: false, expected: true },
  { own: false, scope: true, expected: true },
])('disabled by itself ($own) or by its surroundings ($scope)', ({ own, scope, expected }) => {
  const wrapper = ({ children }: { children: ReactNode }) =>
    scope === undefined ? (
      children
    ) : (
      <DisabledProvider value={{ disabled: scope }}>{children}</DisabledProvider>
    )
  const { result } = renderHook(
    () => useDisabledContext({ consumerName: 'Icon', mergeWith: { disabled: own } }),
    { wrapper },
  )
  expect(result.current).toBe(expected)
})

test('a value belongs to its owner or to the element', () => {
  const onChange = vi.fn<(isOn: boolean) => void>()
  const { result, rerender } = renderHook(
    ({ prop }: { prop?: boolean }) => useControllableState({ prop, defaultProp: false, onChange }),
    { initialProps: { prop: true as boolean | undefined } },
  )
  const toggle = () => act(() => result.current[1](isOn => !isOn))

  toggle()
  expect(onChange).toHaveBeenLastCalledWith(false)
  expect(result.current[0]).toBe(true)

  rerender({ prop: undefined })
  expect(result.current[0]).toBe(true)
  act(() => result.current[1](false))
  expect(result.current[0]).toBe(false)
  toggle()
  expect(result.current[0]).toBe(true)
})

test('a drawn check box follows the reset of its form', async () => {
  const { container } = render(
    <form>
      <CheckBox />
    </form>,
  )
  const drawing = screen.getByTestId('drawing')
  fireEvent.click(screen.getByRole('checkbox'))
  expect(drawing.dataset.checked).toBe('true')
  container.querySelector('form')?.reset()
  await vi.waitFor(() => expect(drawing.dataset.checked).toBe('false'))
})

test('a clickable card answers the keys of a button, but not those of a button inside it', () => {
  const onClick = vi.fn()
  render(
    <div {...getClickableProps({ onClick })} data-testid="card">
      <input />
    </div>,
  )
  fireEvent.keyDown(screen.getByTestId('card'), { key: 'Enter' })
  fireEvent.keyDown(screen.getByTestId('card'), { key: ' ' })
  expect(onClick).toHaveBeenCalledTimes(2)
  fireEvent.keyDown(screen.getByRole('textbox'), { key: ' ' })
  expect(onClick).toHaveBeenCalledTimes(2)
})

const SchemeName = () => useTheme().colorScheme

function CheckBox() {
  const inputRef = useRef<HTMLSpanElement>(null)
  const [checked, setChecked] = useControllableState({ defaultProp: false })
  useFormReset({ inputRef, checked, setChecked })
  return (
    <span ref={inputRef} data-testid="drawing" data-checked={checked}>
      <input type="checkbox" onChange={event => setChecked(event.target.checked)} />
    </span>
  )
}
