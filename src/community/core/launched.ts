let settle = (): void => {}

/** Resolves once the launch has loaded the init configuration and restored the stored login. Never rejects. */
export const onLaunched = new Promise<void>((resolve) => (settle = resolve))

export const isResolve = (): void => settle()
