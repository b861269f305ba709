/** As events name the page. */
export const PORTFOLIO_PAGE = 'Portfolio'
