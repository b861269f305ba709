import type { ReactNode } from 'react'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { Ellipsis } from './ellipsis.tsx'
import { Label } from './label.tsx'
import { LabelInfoTooltip } from './label-info-tooltip.tsx'
import { LabelWithExternalIcon, LinkWithExternalIcon, ShowQRCodeLink } from './link-labels.tsx'
import { FakeLink, StyledLink, UnderlinedLink } from './links.tsx'
import { LogoTile } from './logo-tile.tsx'
import { LoadingPlaceholder, SkeletonBar } from './placeholders.tsx'
import {
  FeesFastIcon,
  FeesMediumIcon,
  FeesSlowIcon,
  IconChartLine,
  IconCrossCircle,
} from './small-icons.tsx'
import { ThemedBackgroundImage, ThemedImage } from './themed-image.tsx'

const Row = ({ children }: { children: ReactNode }) => (
  <Box horizontal gap={24} alignItems="center">
    {children}
  </Box>
)

const click = () => {}

export const Links = () => (
  <Box flow={4}>
    <Row>
      <UnderlinedLink label="Underlined link" onClick={click} />
      <UnderlinedLink label="Internal link" isInternal onClick={click} />
      <FakeLink onClick={click}>Fake link</FakeLink>
      <FakeLink onClick={click} color="neutral.c80" underline>
        Grey fake link
      </FakeLink>
      <Text color="neutral.c70">
        A sentence with a <StyledLink href="#link">styled link</StyledLink> in it
      </Text>
    </Row>
    <Row>
      <ShowQRCodeLink onClick={click} />
      <LabelWithExternalIcon label="Label with external icon" onClick={click} />
      <LinkWithExternalIcon label="Link with external icon" onClick={click} />
      <LinkWithExternalIcon label="Icon first" color="wallet" iconFirst onClick={click} />
    </Row>
  </Box>
)

export const Labels = () => (
  <Box flow={3}>
    <Row>
      <Label htmlFor="field">Label of a field</Label>
      <input id="field" />
    </Row>
    <LabelInfoTooltip text="What the amount is made of">
      <Label as="span">With an explanation</Label>
    </LabelInfoTooltip>
    <Box width={160}>
      <Ellipsis>A line that is too long for its place</Ellipsis>
    </Box>
  </Box>
)

const square = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path d="M0 0h1v1H0z" fill="${color}"/></svg>`)}`

export const Pictures = () => (
  <Row>
    <LogoTile icon={<StrokeIcons.TalisoLogo size="L" />} />
    <LogoTile icon={<StrokeIcons.Bank size="S" />} width="24px" height="24px" />
    <ThemedImage
      resource={{ light: square('#8b50be'), dark: square('#c097eb') }}
      alt=""
      width={40}
      height={40}
    />
    <ThemedBackgroundImage
      size={80}
      height={40}
      lightSource={square('#8b50be')}
      darkSource={square('#c097eb')}
    />
  </Row>
)

export const Placeholders = () => (
  <Row>
    <Box width={240} bg="neutral.c40">
      <LoadingPlaceholder />
    </Box>
    <SkeletonBar width={80} />
    <SkeletonBar width={80} height={14} dark />
  </Row>
)

export const SmallIcons = () =>
  [13, 16, 48].map(size => (
    <Row key={size}>
      <IconChartLine size={size} />
      <IconCrossCircle size={size} />
      <FeesSlowIcon size={size} />
      <FeesMediumIcon size={size} />
      <FeesFastIcon size={size} />
    </Row>
  ))
