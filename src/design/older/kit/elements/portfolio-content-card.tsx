import type { ComponentPropsWithRef, MouseEvent, MouseEventHandler, ReactNode } from 'react'
import { styled } from 'styled-components'
import { getClickableProps } from '../../../norva/foundations/clickable-props.ts'
import { useKitText } from '../../../norva/foundations/kit-text.ts'
import { StrokeIcons } from '../icons/stroke-icons.ts'
import type { StyleProperties } from '../theme/style-properties.ts'
import { UiStyleProvider } from '../theme/theme-providers.tsx'
import { focusOutline } from './focus-outline.ts'
import { UiStack } from './ui-box.ts'
import { UiButton } from './ui-button.tsx'
import { UiTag } from './ui-tag.tsx'
import { UiText } from './ui-text.ts'

export type PortfolioContentCardProps = Omit<
  ComponentPropsWithRef<typeof UiStack>,
  'title' | 'onClick'
> & {
  title?: string | undefined
  /** The row that calls to act. */
  cta?: ReactNode
  description?: string | undefined
  descriptionWidth?: StyleProperties['maxWidth']
  tag?: string | undefined
  /** Address of the picture on the right half. */
  image?: string | undefined
  onClick?: MouseEventHandler | undefined
  onClose?: MouseEventHandler | undefined
}

/** A promotional card of the portfolio. */
export function PortfolioContentCard(props: PortfolioContentCardProps) {
  const { title, cta, description, descriptionWidth, tag, image, ...rest } = props
  const { onClick, onClose, style, ...card } = rest
  return (
    <Card
      flexDirection="column"
      justifyContent="flex-end"
      alignItems="flex-start"
      position="relative"
      padding="16px"
      paddingTop={tag ? '16px' : '24px'}
      bg="background.card"
      {...getClickableProps({ onClick: onClick && withoutBubbling(onClick) })}
      role="article"
      {...card}
      style={{ ...background(image), ...style }}
    >
      <UiStack flexDirection="column" alignItems="flex-start" rowGap="4px" width="50%">
        {tag && (
          <UiTag
            size="medium"
            type="plain"
            active
            bg="primary.c80"
            textProps={{ fontSize: '11px' }}
          >
            {tag}
          </UiTag>
        )}
        <UiText variant="h4Inter" ff="Inter" fontSize="24px" fontWeight={600}>
          {title}
        </UiText>
        {description && (
          <UiText
            variant="small"
            color="neutral.c70"
            ff="Inter"
            fontSize="13px"
            fontStyle="normal"
            fontWeight={500}
            paddingBottom="8px"
            maxWidth={descriptionWidth}
          >
            {description}
          </UiText>
        )}
        <UiStack columnGap={5}>{cta}</UiStack>
      </UiStack>
      {onClose && <CloseButton onClick={withoutBubbling(onClose)} />}
    </Card>
  )
}

const Card = styled(UiStack)`
  cursor: pointer;
  ${focusOutline}
`

/** The address comes from outside: quoted, it cannot end the function that it stands in. */
const background = (image: string | undefined) => ({
  backgroundImage: image ? `url(${JSON.stringify(image)})` : 'none',
  backgroundPosition: 'right center',
  backgroundRepeat: 'no-repeat',
  backgroundSize: '50% auto',
})

const withoutBubbling = (handle: MouseEventHandler) => (event: MouseEvent) => {
  event.stopPropagation()
  handle(event)
}

const SmallCross = () => <StrokeIcons.Close size="XS" />

function CloseButton({ onClick }: { onClick: MouseEventHandler }) {
  const t = useKitText()
  return (
    <UiStyleProvider selectedPalette="dark">
      <UiButton
        aria-label={t('components.banner.closeAriaLabel')}
        iconButton
        outline
        variant="shade"
        Icon={SmallCross}
        onClick={onClick}
        bg="neutral.c30"
        width={24}
        height={24}
        position="absolute"
        top="10px"
        right="10px"
      />
    </UiStyleProvider>
  )
}
