/** The columns of the market list: crypto, price, volume, market cap, change, actions. */
export const marketGrid =
  'grid grid-cols-[minmax(0,1.9fr)_repeat(4,minmax(0,1fr))_112px] items-center gap-x-16 px-12'
