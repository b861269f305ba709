/** A pictogram as path data: `line` is stroked, `solid` filled. */
export type Drawing = {
  /** Width and height of the grid; 24 by 24 when left out. */
  box?: [width: number, height: number]
  line?: string
  solid?: string
  /** A dot over the corner, in a colour of its own. */
  badge?: { x: number; y: number; color: string }
  /** A white letter on the face of the drawing. */
  letter?: string
  /** Flat line ends and sharp corners. */
  flat?: boolean
}

/** Holds the place of a pictogram that is still to be drawn. */
export const placeholder: Drawing = {
  line: 'M7 4h10a3 3 0 0 1 3 3v10a3 3 0 0 1-3 3H7a3 3 0 0 1-3-3V7a3 3 0 0 1 3-3Z',
}
