// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { DeviceBlocker, useDeviceBlocked } from './device-blocker.ts'
import { type AnimationLoader, useLazyAnimation } from './use-lazy-animation.ts'

afterEach(cleanup)

const Drawer = ({ blockers }: { blockers: string[] }) => (
  <p>
    {useDeviceBlocked() ? 'stays' : 'closes'}
    {blockers.map(name => (
      <DeviceBlocker key={name} />
    ))}
  </p>
)

test('a drawer knows of the blocker that came with it, until the last one is gone', () => {
  const { container, rerender } = render(<Drawer blockers={['app', 'signature']} />)
  expect(container.textContent).toBe('stays')
  rerender(<Drawer blockers={['signature']} />)
  expect(container.textContent).toBe('stays')
  rerender(<Drawer blockers={[]} />)
  expect(container.textContent).toBe('closes')
})

const Player = ({ animation }: { animation: AnimationLoader }) => (
  <i>{JSON.stringify(useLazyAnimation(animation))}</i>
)

test('an animation loads once for all who show it, and again after a failure', async () => {
  const load = vi
    .fn<AnimationLoader>()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ default: { nm: 'loaded' } })
  const players = (
    <>
      <Player animation={load} />
      <Player animation={load} />
    </>
  )
  const first = await act(async () => render(players))
  expect(first.container.textContent).toBe('')
  first.unmount()

  await act(async () => render(players))
  expect(screen.getAllByText('{"nm":"loaded"}')).toHaveLength(2)
  expect(load).toHaveBeenCalledTimes(2)
})
