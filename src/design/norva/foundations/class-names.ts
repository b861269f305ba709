import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

type KitGroups = 'typography' | 'icon-w' | 'icon-h' | 'icon-stroke' | 'spot-w' | 'spot-h'

const merge = extendTailwindMerge<KitGroups>({
  // Here `text-base` is a colour: font sizes come with the typography classes.
  override: { classGroups: { 'font-size': [] } },
  extend: {
    classGroups: {
      typography: [{ body: [isAnyValue], heading: [isAnyValue] }],
      'icon-w': [{ 'icon-w': [isAnyValue] }],
      'icon-h': [{ 'icon-h': [isAnyValue] }],
      'icon-stroke': [{ 'icon-stroke': [isAnyValue] }],
      'spot-w': [{ 'spot-w': [isAnyValue] }],
      'spot-h': [{ 'spot-h': [isAnyValue] }],
      'scrollbar-w': [{ scrollbar: ['custom'] }],
      animate: [{ animate: [isAnyValue] }],
      z: [{ z: [isAnyValue] }],
      'bg-image': [{ 'bg-gradient': [isAnyValue] }],
    },
  },
})

function isAnyValue() {
  return true
}

/** Joins class names; of two that set the same thing the later one wins. */
export const cn = (...classes: ClassValue[]): string => merge(clsx(classes))
