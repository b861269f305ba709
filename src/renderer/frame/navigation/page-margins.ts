/** The top bar and the page stand in one column, at most 1280 pixels wide, beside one scroll bar. */
export const pageMargins =
  'px-[max(24px,calc(50%-640px))] scrollbar-custom [scrollbar-gutter:stable]'
