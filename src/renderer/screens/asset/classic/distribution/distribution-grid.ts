/** Account, share, amount, value, menu. */
export const distributionGrid =
  'grid grid-cols-[minmax(0,1.2fr)_minmax(0,1fr)_minmax(0,1fr)_minmax(0,1fr)_32px] items-center gap-x-16 px-16'
