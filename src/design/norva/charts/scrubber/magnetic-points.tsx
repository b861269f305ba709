import { type ReactNode, useMemo, useState } from 'react'
import { createSafeContext } from '../../foundations/safe-context.tsx'

type MagneticRegistry = { register(index: number): void; unregister(index: number): void }

/** Readers work out again what they took from the set when `version` changes. */
type MagneticSnapshot = { version: number; getMagneticPoints(): ReadonlySet<number> }

const [RegistryProvider, useMagneticRegistry] =
  createSafeContext<MagneticRegistry>('MagneticRegistry')
const [SnapshotProvider, useMagneticSnapshot] =
  createSafeContext<MagneticSnapshot>('MagneticSnapshot')

export { useMagneticRegistry, useMagneticSnapshot }

/** Holds the data indices that attract the scrubber. */
export function MagneticPointsProvider({ children }: { children?: ReactNode }) {
  const [version, setVersion] = useState(0)
  const [{ registry, getMagneticPoints }] = useState(() => {
    const points = new Set<number>()
    const countChange = () => setVersion(last => last + 1)
    return {
      getMagneticPoints: () => points,
      registry: {
        register(index: number) {
          if (points.has(index)) return
          points.add(index)
          countChange()
        },
        unregister(index: number) {
          if (points.delete(index)) countChange()
        },
      },
    }
  })
  const snapshot = useMemo(() => ({ version, getMagneticPoints }), [version, getMagneticPoints])
  return (
    <RegistryProvider value={registry}>
      <SnapshotProvider value={snapshot}>{children}</SnapshotProvider>
    </RegistryProvider>
  )
}
