import type { ComponentPropsWithRef, ReactNode } from 'react'
import { styled } from 'styled-components'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { uiElementFactory } from '../kit/theme/element-factory.ts'
import { getThemeColor } from '../kit/theme/style-properties.ts'
import { Box, type BoxProps } from '../layout/box.tsx'

export type UnderlinedLinkProps = {
  label?: ReactNode
  /** Leads to no other site: no external-link glyph. */
  isInternal?: boolean | undefined
  onClick(): void
}

export const UnderlinedLink = ({ label, isInternal, onClick, ...row }: UnderlinedLinkProps) => (
  <UnderlinedRow
    {...row}
    {...getClickableProps({ onClick: () => onClick() })}
    role="link"
    horizontal
  >
    {label}
    {!isInternal && (
      <span style={{ display: 'inline-block', marginLeft: 4 }}>
        <StrokeIcons.ExternalLink size="XS" style={{ display: 'block', width: 13, height: 13 }} />
      </span>
    )}
  </UnderlinedRow>
)

const UnderlinedRow = styled(Box)`
  display: inline-flex;
  align-items: center;
  cursor: pointer;
  text-decoration: underline;

  &:hover {
    opacity: 0.8;
  }

  &:active {
    opacity: 1;
  }

  ${focusOutline}
`

export type FakeLinkProps = BoxProps & { underline?: boolean | undefined }

/** Looks like a link; what a click does is the caller's. */
export const FakeLink = ({ underline, ...box }: FakeLinkProps) => (
  <FakeLinkRow
    {...getClickableProps(box)}
    {...box}
    className={['fake-link', box.className].filter(Boolean).join(' ')}
    color={box.color ?? 'wallet'}
    $base={box.color ?? 'primary.c80'}
    $underline={underline}
  />
)

const FakeLinkRow = styled(Box)<{ $base: string; $underline?: boolean | undefined }>`
  display: inline-flex;
  flex-direction: row;
  align-items: center;
  cursor: pointer;
  text-decoration: ${({ $underline }) => ($underline ? 'underline' : 'none')};

  &:hover {
    color: ${({ theme, $base }) => scaleLightness(getThemeColor(theme, $base), 1.05)};
    text-decoration: underline;
  }

  &:active {
    color: ${({ theme, $base }) => scaleLightness(getThemeColor(theme, $base), 0.9)};
  }

  ${focusOutline}
`

/** Left to the browser, for callers also give "inherit" and the like. */
const scaleLightness = (color: string, factor: number) =>
  `hsl(from ${color} h s calc(l * ${factor}))`

/** An anchor in the colour of the text around it. */
export const StyledLink = styled(uiElementFactory.a``)`
  color: currentColor;
  cursor: pointer;
  text-decoration: underline;
  text-decoration-skip-ink: auto;

  ${focusOutline}
`

export type StyledLinkProps = ComponentPropsWithRef<typeof StyledLink>
