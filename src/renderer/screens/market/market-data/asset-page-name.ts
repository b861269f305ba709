/** As events name the page. */
export const ASSET_PAGE = 'Asset'
