/**
 * Types `emoji:` imports as URL strings and the touch emulator as untyped.
 */
declare module 'emoji:*' {
  const url: string
  export default url
}

declare module '@vant/touch-emulator'
