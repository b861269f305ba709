import * as Primitive from '@radix-ui/react-select'
import { type ComponentPropsWithRef, type ReactNode, useId } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { Check, ChevronDown } from '../icons/icon-set.tsx'
import { keepFromOwner } from '../surfaces/layers/keep-from-owner.ts'
import { floatingPanel, floatingRow } from './floating-panel.ts'

export type SelectItem = { value: string; label: string; disabled?: boolean }

export type SelectProps = Omit<
  ComponentPropsWithRef<'button'>,
  'value' | 'defaultValue' | 'children' | 'onChange'
> & {
  items: readonly SelectItem[]
  value?: string | undefined
  onValueChange?(value: string): void
  label?: ReactNode
  placeholder?: string
  /** Draws an entry of the list in place of its label. */
  renderItem?(item: SelectItem): ReactNode
}

/** A field that opens a list of choices. */
export function Select({
  items,
  value = '',
  onValueChange,
  label,
  placeholder,
  renderItem = item => item.label,
  disabled,
  className,
  id,
  ...attributes
}: SelectProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Select', mergeWith: { disabled } })
  const ownId = useId()
  const triggerId = id ?? ownId
  const chosen = items.find(item => item.value === value)
  return (
    <div className={cn('flex w-full flex-col gap-8', className)}>
      {label && (
        <label htmlFor={triggerId} className="body-2-semi-bold text-base">
          {label}
        </label>
      )}
      <Primitive.Root value={value} onValueChange={onValueChange} disabled={isDisabled}>
        <Primitive.Trigger
          id={triggerId}
          data-slot="select-trigger"
          className={cn(
            'flex h-48 w-full cursor-pointer items-center gap-8 rounded-sm bg-muted px-16 text-start body-1 text-base transition-colors',
            'outline-focus hover:bg-muted-hover focus-visible:outline-2 data-[state=open]:outline-2',
            'data-placeholder:text-muted disabled:cursor-not-allowed disabled:bg-disabled disabled:text-disabled',
          )}
          {...attributes}
        >
          <span className="min-w-0 grow truncate">
            <Primitive.Value placeholder={placeholder}>{chosen?.label}</Primitive.Value>
          </span>
          <ChevronDown size={20} disabled={isDisabled} />
        </Primitive.Trigger>
        <Primitive.Portal>
          <Primitive.Content
            position="popper"
            sideOffset={4}
            collisionPadding={8}
            onClick={keepFromOwner}
            className={cn(
              floatingPanel,
              'max-h-(--radix-select-content-available-height) w-(--radix-select-trigger-width) overflow-hidden',
            )}
          >
            <Primitive.Viewport className="p-4">
              {items.map(item => (
                <Primitive.Item
                  key={item.value}
                  value={item.value}
                  disabled={item.disabled}
                  textValue={item.label}
                  className={cn(floatingRow)}
                >
                  <Primitive.ItemText asChild>
                    <span className="min-w-0 grow truncate">{renderItem(item)}</span>
                  </Primitive.ItemText>
                  <Primitive.ItemIndicator className="flex">
                    <Check size={20} />
                  </Primitive.ItemIndicator>
                </Primitive.Item>
              ))}
            </Primitive.Viewport>
          </Primitive.Content>
        </Primitive.Portal>
      </Primitive.Root>
    </div>
  )
}
