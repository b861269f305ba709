import { createColorTable } from './color-tokens.ts'
import { extractTokens } from './token-table.ts'
import { tokens } from './tokens.ts'

const table = createColorTable('taliso-kova')

export function Typography() {
  return (
    <div className="grid grid-cols-2 items-baseline gap-12">
      {Object.keys(tokens.typography.text).flatMap(style =>
        [style, `${style}-semi-bold`].map(name => (
          <p key={name} className={name}>
            {name} 1 234.56
          </p>
        )),
      )}
      <p className="font-mono">bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq</p>
    </div>
  )
}

export function Backgrounds() {
  return <Swatches colors={extractTokens(table, '--background-')} />
}

export function Texts() {
  const colors = extractTokens(table, '--text-')
  return (
    <ul className="grid grid-cols-4 gap-4 rounded-md bg-surface p-16">
      {Object.entries(colors).map(([name, color]) => (
        <li key={name} style={{ color }}>
          {name}
        </li>
      ))}
    </ul>
  )
}

export function Borders() {
  return <Swatches colors={extractTokens(table, '--border-', { exclude: ['--border-width'] })} />
}

export function Shadows() {
  const box = 'rounded-md bg-canvas-sheet p-24'
  return (
    <div className="flex gap-32 p-16">
      <p className={`${box} shadow-sm`}>sm</p>
      <p className={`${box} shadow-md`}>md</p>
      <p className={`${box} shadow-lg`}>lg</p>
      <p className={`${box} shadow-xl`}>xl</p>
      <p className={`${box} shadow-2xl`}>2xl</p>
      <p className={`${box} shadow-lg shadow-accent`}>lg accent</p>
    </div>
  )
}

export function Gradients() {
  const box = 'rounded-md p-24'
  return (
    <div className="flex gap-16 bg-surface">
      <p className={`${box} bg-gradient-top`}>top</p>
      <p className={`${box} bg-gradient-bottom`}>bottom</p>
      <p className={`${box} bg-gradient-error`}>error</p>
      <p className={`${box} bg-gradient-success`}>success</p>
      <p className={`${box} bg-gradient-muted`}>muted</p>
      <p className={`${box} bg-gradient-bitcoin`}>bitcoin</p>
      <p className={`${box} bg-gradient-celo-2`}>celo-2</p>
      <p className={`${box} bg-linear-to-r from-accent to-canvas`}>stops</p>
    </div>
  )
}

export function Ramps() {
  return (
    <div className="flex flex-col gap-16">
      {Object.entries(tokens.colors).map(([scheme, hues]) =>
        Object.entries(hues).map(([hue, ramp]) => (
          <section key={`${scheme}-${hue}`}>
            <h3 className="body-3 text-muted">
              {scheme} {hue}
            </h3>
            <div className="flex">
              {Object.entries(ramp)
                .filter(([step]) => !step.includes('-'))
                .sort(([one], [other]) => Number(one) - Number(other))
                .map(([step, color]) => (
                  <div
                    key={step}
                    className="h-32 grow"
                    style={{ background: color }}
                    title={step}
                  />
                ))}
            </div>
          </section>
        )),
      )}
    </div>
  )
}

function Swatches({ colors }: { colors: Record<string, string> }) {
  return (
    <ul className="grid grid-cols-6 gap-12 body-3">
      {Object.entries(colors).map(([name, color]) => (
        <li key={name}>
          <div
            className="h-32 rounded-sm border border-muted-subtle"
            style={{ backgroundColor: color }}
          />
          {name}
        </li>
      ))}
    </ul>
  )
}
