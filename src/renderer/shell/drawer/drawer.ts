import { type ComponentType, createContext } from 'react'
import type { SideDrawerProps } from '#design/older/drawer/side-drawer.tsx'

export type DrawerOptions = Omit<SideDrawerProps, 'children' | 'isOpen'>

export type DrawerState = {
  // biome-ignore lint/suspicious/noExplicitAny: `setDrawer` makes sure that it takes the `props`
  Component?: ComponentType<any> | undefined
  /** New with each opening, so that each starts afresh. */
  id: string
  props: object | null
  open: boolean
  options: DrawerOptions
}

export type SetDrawer = <Props extends object>(
  Component?: ComponentType<Props>,
  props?: Props | null,
  options?: DrawerOptions,
) => void

export const closedDrawer: DrawerState = { id: '', props: null, open: false, options: {} }

export const DrawerContext = createContext<{ state: DrawerState; setDrawer: SetDrawer }>({
  state: closedDrawer,
  setDrawer: () => {},
})

let mounted: SetDrawer | undefined

/** Shows a component in the side drawer of the window, or closes the drawer when given none. */
export const setDrawer: SetDrawer = (...content) => mounted?.(...content)

/** The provider's, while there is one. */
export function mountSetDrawer(setDrawer: SetDrawer): () => void {
  mounted = setDrawer
  return () => {
    if (mounted === setDrawer) mounted = undefined
  }
}
