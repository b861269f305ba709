import Tippy from '@tippyjs/react'
import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { styled } from 'styled-components'
import 'tippy.js/animations/shift-away.css'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'

export type DropDownSelectorItem = { key: string; disabled?: boolean | undefined }

export type DropDownSelectorProps<Item extends DropDownSelectorItem> = {
  /** Draws the trigger. */
  children: (o: { isOpen: boolean; value: Item | undefined }) => ReactNode
  items?: readonly Item[] | undefined
  renderItem: (o: { item: Item; isActive: boolean }) => ReactNode
  onChange?: ((item: Item) => void) | undefined
  /** A selector, whose caller keeps the `value`. Otherwise a menu of actions, which keeps none. */
  controlled?: boolean | undefined
  value?: Item | undefined
  defaultValue?: Item | undefined
  /** Element id of the trigger, and how those of the items begin. */
  buttonId?: string | undefined
}

/** A trigger and, below it, a panel of items. */
export function DropDownSelector<Item extends DropDownSelectorItem>(
  props: DropDownSelectorProps<Item>,
) {
  const { children, items, renderItem, onChange, controlled, buttonId, ...rest } = props
  const { value: givenValue, defaultValue, ...attributes } = rest
  const [isOpen, setOpen] = useState(false)
  const [firstValue] = useState(defaultValue)
  const value = controlled ? givenValue : firstValue
  const trigger = useRef<HTMLDivElement>(null)
  const holdsControl = useHoldsControl(trigger)

  const toggle = () => setOpen(!isOpen)

  function close() {
    setOpen(false)
    const control = trigger.current?.querySelector<HTMLElement>(controls) ?? trigger.current
    control?.focus({ preventScroll: true })
  }

  function choose(item: Item) {
    if (item.disabled) return
    onChange?.(item)
    close()
  }

  function closeByKey(event: KeyboardEvent) {
    if (event.key !== 'Escape' || !isOpen) return
    event.preventDefault() // the drawer around it stays open
    close()
  }

  return (
    <Root onKeyDown={closeByKey}>
      <Trigger
        {...attributes}
        ref={trigger}
        id={buttonId}
        {...(holdsControl
          ? { onClick: toggle }
          : { ...getClickableProps({ onClick: toggle }), 'aria-expanded': isOpen })}
      >
        {children({ isOpen, value })}
      </Trigger>
      <Tippy
        reference={trigger as RefObject<Element>}
        visible={isOpen}
        onClickOutside={() => setOpen(false)}
        onShow={() => setOpen(true)}
        onHide={() => setOpen(false)}
        placement="bottom-start"
        animation="shift-away"
        duration={[150, 100]}
        arrow={false}
        interactive
        role="group"
        aria={{ expanded: false }}
        content={
          <Panel
            items={items}
            renderItem={renderItem}
            value={value}
            buttonId={buttonId}
            choose={choose}
          />
        }
      />
    </Root>
  )
}

type PanelProps<Item extends DropDownSelectorItem> = Pick<
  DropDownSelectorProps<Item>,
  'items' | 'renderItem' | 'value' | 'buttonId'
> & { choose(item: Item): void }

const Panel = <Item extends DropDownSelectorItem>(props: PanelProps<Item>) => (
  <PanelFrame>
    {props.items?.map(item => (
      <ItemBlock
        key={item.key}
        id={`${props.buttonId ?? ''}-${item.key}`}
        aria-disabled={item.disabled || undefined}
        {...getClickableProps({ onClick: () => props.choose(item) })}
      >
        {props.renderItem({ item, isActive: props.value?.key === item.key })}
      </ItemBlock>
    ))}
  </PanelFrame>
)

const controls = 'button, a[href], [tabindex]'

/** A trigger drawn as a button takes the keys itself; any other is made one. */
function useHoldsControl(trigger: RefObject<HTMLElement | null>): boolean {
  const [holdsControl, setHoldsControl] = useState(true)
  useLayoutEffect(
    () => setHoldsControl(Boolean(trigger.current?.querySelector(controls))),
    [trigger],
  )
  return holdsControl
}

const Root = styled.div`
  flex-shrink: 1;
  min-width: 0;
`

const Trigger = styled.div`
  cursor: pointer;

  ${focusOutline}
`

const PanelFrame = styled.div`
  display: flex;
  flex-direction: column;
  gap: 6px;
  max-width: 250px;
  max-height: 400px;
  padding: 8px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 6px;
  background: ${({ theme }) => theme.colors.background.card};
  box-shadow: 0 0 4px 0 rgba(0, 0, 0, 0.1);
  ${({ theme }) => theme.overflow.yAuto}
`

const ItemBlock = styled.div`
  border-radius: ${({ theme }) => theme.radii[1]}px;
  cursor: pointer;

  ${focusOutline}
`
