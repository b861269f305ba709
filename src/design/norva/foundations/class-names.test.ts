import { expect, test } from 'vitest'
import { cn } from './class-names.ts'

test.each([
  ['text-base text-disabled', 'text-disabled'],
  ['body-2-semi-bold text-base body-1', 'text-base body-1'],
  ['icon-w-24 icon-h-24 icon-w-16', 'icon-h-24 icon-w-16'],
  ['px-12 py-4 p-8', 'p-8'],
  ['rounded-sm rounded-full', 'rounded-full'],
  ['bg-muted bg-gradient-error bg-surface', 'bg-gradient-error bg-surface'],
  ['shadow-lg shadow-accent shadow-sm', 'shadow-accent shadow-sm'],
  ['border border-muted-subtle border-error', 'border border-error'],
  ['z-menu z-dialog-content', 'z-dialog-content'],
  ['hover:bg-muted-hover bg-muted', 'hover:bg-muted-hover bg-muted'],
  ['animate-fade-in animate-spin', 'animate-spin'],
  ['scrollbar-none scrollbar-custom', 'scrollbar-custom'],
])('%s leaves %s', (classes, left) => {
  expect(cn(classes)).toBe(left)
})
