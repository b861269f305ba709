/** How wide the lines of an icon of this size are on the screen, both in pixels. */
export const getLineWidth = (iconSize: number) => (iconSize + 8) / 20
