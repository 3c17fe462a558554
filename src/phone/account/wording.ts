/** A field's name as it stands within a phrase: English capitalises it only at the start. */
export const withinPhrase = (name: string): string => name.charAt(0).toLowerCase() + name.slice(1)
