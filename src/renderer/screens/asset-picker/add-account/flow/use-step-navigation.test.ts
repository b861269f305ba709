// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useStepNavigation } from './use-step-navigation.ts'

it('turns back only for an earlier step', () => {
  const { result } = renderHook(() =>
    useStepNavigation({
      stepOrder: ['a', 'b', 'c'],
      initialStep: 'b',
      forwardDirection: 'on',
      backwardDirection: 'back',
    }),
  )
  const directionAfter = (method: 'goToStep' | 'setCurrentStep', step: string) => {
    act(() => result.current[method](step))
    return `${result.current.navigationDirection} to ${result.current.currentStep}`
  }
  expect(directionAfter('goToStep', 'a')).toBe('back to a')
  expect(directionAfter('goToStep', 'a')).toBe('back to a')
  expect(directionAfter('setCurrentStep', 'c')).toBe('back to c')
  expect(directionAfter('goToStep', 'unknown')).toBe('back to unknown')
  expect(directionAfter('goToStep', 'a')).toBe('on to a')
})
