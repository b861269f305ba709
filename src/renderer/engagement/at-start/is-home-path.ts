/** Questions wait until the user is at home, and interrupt nothing else. */
export const isHomePath = (pathname: string): boolean => ['/', '/portfolio'].includes(pathname)
