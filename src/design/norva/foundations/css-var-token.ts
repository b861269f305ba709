declare const token: unique symbol

/** A `var(--…)` text that names a design token, for colour tables kept in scripts. */
export type CssVarToken = string & { [token]: true }

export const cssVarToken = (variable: `var(--${string})`) => variable as string as CssVarToken
