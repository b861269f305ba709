import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import type { IconSize } from './create-icon.tsx'
import { IconCollection } from './icon-collection.ts'
import { Information } from './icon-set.tsx'

const sizes: IconSize[] = [12, 16, 20, 24, 32, 40, 48, 56]

export function Sizes() {
  return (
    <div className="flex items-end gap-16">
      {sizes.map(size => (
        <Information key={size} size={size} />
      ))}
      <Information className="text-error" />
      <DisabledProvider value={{ disabled: true }}>
        <Information className="text-error" />
      </DisabledProvider>
    </div>
  )
}

export function AllIcons() {
  return (
    <ul className="grid grid-cols-6 gap-16">
      {Object.entries(IconCollection).map(([name, Icon]) => (
        <li key={name} className="flex flex-col items-center gap-8 body-3 text-muted">
          {Icon && <Icon className="text-base" />}
          {name}
        </li>
      ))}
    </ul>
  )
}
