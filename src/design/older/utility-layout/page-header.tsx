import type { ReactNode } from 'react'
import { cn } from '../../norva/foundations/class-names.ts'
import {
  NavBar,
  NavBarBackButton,
  NavBarDescription,
  NavBarLeading,
  NavBarTitle,
  NavBarTrailing,
} from '../../norva/surfaces/headers/nav-bar.tsx'

export type PageHeaderProps = {
  title: ReactNode
  /** One more line beside the title. */
  extra?: ReactNode
  onBack?: (() => void) | undefined
  trailing?: ReactNode
  className?: string | undefined
}

export const PageHeader = ({ title, extra, onBack, trailing, className }: PageHeaderProps) => (
  // As high with buttons as without, so that the title stands in the same place on every page.
  <NavBar data-testid="page-header" className={cn('min-h-40', className)}>
    {onBack && <NavBarBackButton onClick={() => onBack()} />}
    <NavBarLeading>
      <NavBarTitle>
        <span>{title}</span>
      </NavBarTitle>
      {extra && <NavBarDescription>{extra}</NavBarDescription>}
    </NavBarLeading>
    {trailing && <NavBarTrailing>{trailing}</NavBarTrailing>}
  </NavBar>
)
