/** Somebody with an account, to estimate fees with before the user has named a recipient. */
export const ESTIMATION_RECIPIENT = 'TQDyHP3QX24zSDn5418DHm2hvYs2wzuYYY'
