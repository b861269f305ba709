import type { ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'

let root: Root | undefined

export function renderRoot(element: ReactNode): void {
  const place = document.getElementById('root')
  if (!place) return
  root ??= createRoot(place)
  root.render(element)
}
