/** The look that menus, popovers and lists of choices share. */
export const floatingPanel =
  'z-menu rounded-md border border-muted-subtle bg-canvas-sheet text-base shadow-lg outline-none'

/** One row that can be chosen. */
export const floatingRow = [
  'flex min-h-40 w-full cursor-pointer items-center gap-12 rounded-sm px-8 py-8 body-2 outline-none select-none',
  'data-highlighted:bg-base-transparent-hover active:bg-base-transparent-pressed',
  'data-disabled:cursor-not-allowed data-disabled:text-disabled',
]
