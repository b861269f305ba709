/** The window event that asks the page on display to scroll back to its top. */
export const SCROLL_TO_TOP_EVENT = 'taliso-kova:scroll-to-top'
