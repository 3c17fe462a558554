/** Settles like the promise, or rejects when that takes longer than `timeoutMs`. */
export function withTimeout<T>(promise: Promise<T>, timeoutMs: number): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`Timed out after ${timeoutMs} ms`)), timeoutMs)
    void promise.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}
