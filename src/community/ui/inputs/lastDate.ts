/** The last moment that a form's date field offers. In December, next month is already another year. */
export const lastDate = (): string => `${new Date().getFullYear() + 10}-12-31 23:59`
