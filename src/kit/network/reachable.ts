/** Whether an address answers; with "no-cors", also if another site keeps its content from us. */
export const isReachable = (address: string, mode?: 'no-cors'): Promise<boolean> =>
  fetch(address, { method: 'HEAD', mode }).then(
    () => true,
    () => false,
  )
