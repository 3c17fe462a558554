/** A picture in the upload field; `url` is its local path. */
export interface UploadPicture {
  url: string
  name: string
  /** In bytes. */
  size: number
}

export interface BeforeReadEvent {
  file: UploadPicture[]
  /** Accepts or rejects the pictures. */
  callback: (isTaken: boolean) => void
}

/** Splits the pictures by whether their path matches a regular expression, given as pattern and flags. */
export function partitionByPattern(pictures: UploadPicture[], [pattern = '', flags]: string[]) {
  const expression = new RegExp(pattern, flags)
  const fits = ({ url }: UploadPicture) => {
    // A global expression resumes from its last match.
    expression.lastIndex = 0
    return expression.test(url)
  }
  const valid = pictures.filter(fits)
  return { valid, invalid: pictures.filter((picture) => !valid.includes(picture)) }
}
