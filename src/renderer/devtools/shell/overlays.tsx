import type { ComponentType } from 'react'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'

const files = import.meta.glob<{ Overlay: ComponentType }>('../overlays/*.tsx', { eager: true })

/** What developers keep open above every screen. One that fails goes away alone. */
export default function Overlays() {
  return Object.entries(files).map(([path, { Overlay }]) => (
    <ErrorBoundary key={path} name={`the overlay ${path}`} Fallback={Nothing}>
      <Overlay />
    </ErrorBoundary>
  ))
}

const Nothing = () => null
