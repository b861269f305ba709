import { useSyncExternalStore } from 'react'
import { ThemeProvider } from '../norva/foundations/theme-provider.tsx'
import { scenes } from './scenes.ts'

const names = [...scenes.keys()].sort()
const widths = { Wide: '100%', '1024 px': '1024px', '640 px': '640px' }

/** Every scene, and beside the list the chosen one in a frame of its own. */
export function SceneList() {
  const [chosen, change] = useHash({ scene: names[0] ?? '', scheme: 'light', width: '100%' })
  const { scene, scheme, width } = chosen

  return (
    <ThemeProvider colorScheme={scheme === 'dark' ? 'dark' : 'light'}>
      <div className="flex h-screen bg-canvas-muted text-base body-2">
        <nav className="scrollbar-custom flex w-256 shrink-0 flex-col gap-4 overflow-y-auto p-16">
          <Choice
            label="Scheme"
            options={{ Light: 'light', Dark: 'dark' }}
            value={scheme}
            onChange={scheme => change({ scheme })}
          />
          <Choice
            label="Width"
            options={widths}
            value={width}
            onChange={width => change({ width })}
          />
          {names.map(name => (
            <button
              key={name}
              type="button"
              aria-current={name === scene}
              className="rounded-sm px-8 py-4 text-start aria-current:bg-muted hover:bg-muted-hover"
              onClick={() => change({ scene: name })}
            >
              {name.split('/').at(-1)}
              <span className="block body-4 text-muted">
                {name.split('/').slice(0, -1).join('/')}
              </span>
            </button>
          ))}
        </nav>
        <iframe
          title={scene}
          className="grow border-0 bg-canvas"
          style={{ maxWidth: width }}
          src={`?${new URLSearchParams({ scene, scheme })}`}
        />
      </div>
    </ThemeProvider>
  )
}

type ChoiceProps = {
  label: string
  options: Record<string, string>
  value: string
  onChange(value: string): void
}

function Choice({ label, options, value, onChange }: ChoiceProps) {
  return (
    <label className="mb-8 flex items-center justify-between">
      {label}
      <select
        className="rounded-sm bg-muted p-4"
        value={value}
        onChange={event => onChange(event.target.value)}
      >
        {Object.entries(options).map(([text, option]) => (
          <option key={option} value={option}>
            {text}
          </option>
        ))}
      </select>
    </label>
  )
}

/** The choices stand in the address, so that a reload keeps them. */
function useHash<T extends Record<string, string>>(
  defaults: T,
): [T, (changes: Partial<T>) => void] {
  const hash = useSyncExternalStore(followHash, () => location.hash)
  const values = { ...defaults, ...Object.fromEntries(new URLSearchParams(hash.slice(1))) }
  return [
    values,
    changes => {
      location.hash = new URLSearchParams({ ...values, ...changes }).toString()
    },
  ]
}

function followHash(onChange: () => void) {
  addEventListener('hashchange', onChange)
  return () => removeEventListener('hashchange', onChange)
}
