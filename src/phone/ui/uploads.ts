/** A picture of the field; `url` is its path on the phone. */
export interface UploadPicture {
  url: string
  name: string
  /** In bytes. */
  size: number
}

export interface BeforeReadEvent {
  file: UploadPicture[]
  /** Answers whether the pictures are taken. */
  callback: (isTaken: boolean) => void
}

/** Which of them fit the pattern, given as the arguments of a regular expression. */
export function sortByPattern(pictures: UploadPicture[], [pattern = '', flags]: string[]) {
  const expression = new RegExp(pattern, flags)
  const fits = ({ url }: UploadPicture) => {
    // A global expression goes on where it stopped.
    expression.lastIndex = 0
    return expression.test(url)
  }
  const valid = pictures.filter(fits)
  return { valid, invalid: pictures.filter((picture) => !valid.includes(picture)) }
}
