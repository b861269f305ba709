import type { ReactNode } from 'react'

type Props = { onSubmit(): void; children: ReactNode }

/** Around a dialog's body and footer: Enter in a field does what the button of type "submit" does. */
export const DialogForm = ({ onSubmit, children }: Props) => (
  <form
    noValidate
    className="contents"
    onSubmit={event => {
      event.preventDefault()
      onSubmit()
    }}
  >
    {children}
  </form>
)
