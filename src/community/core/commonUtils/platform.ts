/** How the back-end knows this client: within the phone app, too, the community is a web page. */
export const registerPlatform = (): string => 'h5'
