import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import type { IconSize } from './create-icon.tsx'
import { IconCollection } from './icon-collection.ts'
import { Information } from './icon-set.tsx'

const sizes: IconSize[] = [12, 16, 20, 24, 32, 40, 48, 56]

const icons = Object.entries(IconCollection).sort(([a], [b]) => (a < b ? -1 : 1))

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
    <ul className="grid grid-cols-7 gap-x-8 gap-y-20">
      {icons.map(([name, Icon]) => (
        <li key={name} className="body-4 text-muted">
          {Icon && (
            <div className="mb-4 flex items-end gap-8 text-base">
              <Icon size={16} />
              <Icon size={24} />
              <Icon size={48} />
            </div>
          )}
          {name}
        </li>
      ))}
    </ul>
  )
}
