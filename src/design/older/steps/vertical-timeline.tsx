import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Spinner } from '../motion/spinner.tsx'

export type TimelineStep = {
  key: string
  status: 'completed' | 'active' | 'inactive'
  title: ReactNode
  /** Turns while the step is active. */
  hasLoader?: boolean | undefined
  /** Drawn while the step is active. */
  renderBody?: (() => ReactNode) | undefined
}

/** What has been done, what goes on and what is still to come. */
export const VerticalTimeline = ({ steps }: { steps: readonly TimelineStep[] }) => (
  <List>
    {steps.map(({ key, status, title, hasLoader, renderBody }) => {
      const isActive = status === 'active'
      return (
        <Step key={key} $status={status} aria-current={isActive ? 'step' : undefined}>
          <Mark $status={status}>
            {status === 'completed' && <StrokeIcons.Check size="XS" />}
            {isActive && hasLoader && <Spinner size={12} />}
          </Mark>
          <Content>
            <Title $status={status}>{title}</Title>
            {isActive && renderBody && <Body>{renderBody()}</Body>}
          </Content>
        </Step>
      )
    })}
  </List>
)

type Look = { $status: TimelineStep['status'] }

const markSize = 24

const List = styled.ol`
  margin: 0;
  padding: 0;
  list-style: none;
`

/** The line runs from one mark to the next. */
const Step = styled.li<Look>`
  position: relative;
  display: flex;
  gap: 16px;
  padding-bottom: 24px;

  &:last-child {
    padding-bottom: 0;
  }

  &:not(:last-child)::before {
    position: absolute;
    top: ${markSize + 4}px;
    bottom: 4px;
    left: ${markSize / 2 - 1}px;
    width: 2px;
    border-radius: 1px;
    background: ${({ theme, $status }) =>
      $status === 'completed' ? theme.colors.primary.c80 : theme.colors.neutral.c40};
    content: '';
  }
`

const Mark = styled.span<Look>`
  display: flex;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  box-sizing: border-box;
  width: ${markSize}px;
  height: ${markSize}px;
  border: 2px solid
    ${({ theme, $status }) =>
      $status === 'inactive' ? theme.colors.neutral.c50 : theme.colors.primary.c80};
  border-radius: 50%;
  background: ${({ theme, $status }) =>
    $status === 'completed' ? theme.colors.primary.c80 : 'transparent'};
  color: ${({ theme, $status }) =>
    $status === 'completed' ? theme.colors.neutral.c00 : theme.colors.primary.c80};
`

const Content = styled.div`
  flex: 1;
  min-width: 0;
`

const Title = styled.p<Look>`
  margin: 0;
  color: ${({ theme, $status }) =>
    $status === 'inactive' ? theme.colors.neutral.c70 : theme.colors.neutral.c100};
  font: 600 14px / ${markSize}px Inter, Arial;
`

const Body = styled.div`
  padding-top: 12px;
`
