/**
 * The columns of the market list: crypto, price, volume, market cap, change, actions. A narrow window
 * would cut the prices, and leaves out the cells that have `inWideWindow`.
 */
export const marketGrid =
  'grid grid-cols-[minmax(0,1.9fr)_repeat(2,minmax(0,1fr))_var(--actions-width)] items-center gap-x-16 px-12 lg:grid-cols-[minmax(0,1.9fr)_repeat(4,minmax(0,1fr))_var(--actions-width)]'

export const inWideWindow = 'max-lg:hidden'

/** Set on the table. Only a swap has a button of its own beside the menu. */
export const getActionsWidth = (canSwap: boolean) => ({
  '--actions-width': canSwap ? '112px' : '32px',
})
