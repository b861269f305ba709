import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { ChevronDown } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import {
  Subheader,
  SubheaderInfo,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import {
  Table,
  TableBody,
  TableCol,
  TableColGroup,
  TableHeader,
} from '#design/norva/tables/table.tsx'
import { TableCellItem } from '#design/norva/tables/table-cell-item.tsx'
import { TableCell, TableHeaderCell } from '#design/norva/tables/table-cells.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { TableHeaderRow, TableRow } from '#design/norva/tables/table-rows.tsx'
import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'

export type PositionAction = {
  /** The dialog that it opens. */
  key: string
  label: string
  disabled?: boolean
  testId?: string
  /** A line below the label, such as why it is disabled. */
  tooltip?: string
  onClick(): void
}

export type PositionRow = {
  key: string
  validator: { name: string; icon?: ReactNode; onClick?: () => void; testId?: string }
  /** One for each column after the validator's. */
  cells: readonly ReactNode[]
  actions?: readonly PositionAction[]
  /** Drawn paler: no block has it yet. */
  isPending?: boolean | undefined
  /** Of the button that opens the actions. */
  testId?: string
  rowTestId?: string
}

export type PositionsTableProps = {
  title: string
  /** Explains the title. */
  tooltip?: string | undefined
  /** The first one is the validator's. */
  columns: readonly string[]
  rows: readonly PositionRow[]
  /** Stands at the right of the title, such as a button. */
  children?: ReactNode
}

/** What an account has staked, on its page. Without rows there is nothing. */
export function PositionsTable({ title, tooltip, columns, rows, children }: PositionsTableProps) {
  const { t } = useTranslation()
  if (rows.length === 0) return null
  const hasActions = rows.some(({ actions = [] }) => actions.length > 0)
  // A long name may be cut, an amount may not.
  const firstWidth = columns.length > 4 ? 'w-208' : 'w-256'
  return (
    <section className="flex flex-col gap-12">
      <Subheader className="flex-row items-center justify-between gap-16">
        <SubheaderRow>
          <SubheaderTitle>{title}</SubheaderTitle>
          {tooltip && (
            <KitTooltip>
              <KitTooltipTrigger>
                <SubheaderInfo />
              </KitTooltipTrigger>
              <KitTooltipContent>{tooltip}</KitTooltipContent>
            </KitTooltip>
          )}
        </SubheaderRow>
        {children}
      </Subheader>
      <TableRoot
        appearance="plain"
        aria-label={title}
        horizontalLayout={{ type: 'scroll', minWidth: 160 * columns.length }}
      >
        <Table>
          <TableColGroup>
            {columns.map((label, index) => (
              <TableCol key={label} className={index === 0 ? firstWidth : undefined} />
            ))}
            {hasActions && <TableCol className="w-128" />}
          </TableColGroup>
          <TableHeader>
            <TableHeaderRow stickyHeader={false}>
              {columns.map(label => (
                <TableHeaderCell key={label}>{label}</TableHeaderCell>
              ))}
              {hasActions && (
                <TableHeaderCell>
                  <span className="sr-only">{t('common.manage')}</span>
                </TableHeaderCell>
              )}
            </TableHeaderRow>
          </TableHeader>
          <TableBody>
            {rows.map(row => (
              <TableRow
                key={row.key}
                data-testid={row.rowTestId}
                className={row.isPending ? 'opacity-60' : undefined}
              >
                <TableCell>
                  <Validator {...row.validator} />
                </TableCell>
                {row.cells.map((cell, index) => (
                  <TableCell key={columns[index + 1]} className="body-2 tabular-nums">
                    {cell}
                  </TableCell>
                ))}
                {hasActions && (
                  <TableCell align="end">
                    <Actions {...row} />
                  </TableCell>
                )}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      </TableRoot>
    </section>
  )
}

const Validator = ({ name, icon, onClick, testId }: PositionRow['validator']) => (
  <TableCellItem data-testid={testId}>
    {icon ?? <FirstLetterIcon label={name} />}
    {onClick ? (
      <Link asChild underline={false} className="min-w-0 body-2-semi-bold">
        <button type="button" onClick={onClick}>
          <span className="truncate">{name}</span>
        </button>
      </Link>
    ) : (
      <span className="truncate body-2-semi-bold">{name}</span>
    )}
  </TableCellItem>
)

function Actions({ validator, actions = [], testId }: PositionRow) {
  const { t } = useTranslation()
  if (actions.length === 0) return null
  return (
    <ActionsMenu>
      <ActionsMenuTrigger>
        <BaseButton
          size="xs"
          appearance="transparent"
          icon={ChevronDown}
          data-testid={testId}
          aria-label={`${t('common.manage')}: ${validator.name}`}
        >
          {t('common.manage')}
        </BaseButton>
      </ActionsMenuTrigger>
      <ActionsMenuContent className="max-w-256">
        {actions.map(({ key, label, disabled, testId, tooltip, onClick }) => (
          <ActionsMenuItem
            key={key}
            data-testid={testId}
            disabled={disabled ?? false}
            onClick={onClick}
          >
            <span className="flex flex-col gap-2">
              {label}
              {tooltip && <span className="body-3 text-muted">{tooltip}</span>}
            </span>
          </ActionsMenuItem>
        ))}
      </ActionsMenuContent>
    </ActionsMenu>
  )
}
