import { styled } from 'styled-components'
import { uiElementFactory } from '../theme/element-factory.ts'

/** A div with the kit's style properties. */
export const UiBox = uiElementFactory.div``

/** The kit's flex container: a row, unless `flexDirection` says otherwise. */
export const UiStack = styled(UiBox)`
  display: flex;
  min-width: 0;
`

type Tracks = number | 'none'

export type UiGridProps = {
  /** As many equal columns. */
  columns?: Tracks | undefined
  /** As many equal rows. */
  rows?: Tracks | undefined
}

const ownProperties = new Set(['columns', 'rows'])

export const UiGrid = styled(UiBox).withConfig({
  shouldForwardProp: name => !ownProperties.has(name),
})<UiGridProps>`
  display: grid;
  grid-template-columns: ${({ columns = 12 }) => toTemplate(columns)};
  grid-template-rows: ${({ rows }) => (rows === undefined ? 'initial' : toTemplate(rows))};
`

const toTemplate = (tracks: Tracks) =>
  tracks === 'none' ? tracks : `repeat(${tracks}, minmax(0, 1fr))`
