/**
 * True unless the build names a real back-end. Code behind `if (WITH_STAND_INS)` is left out of a build for real
 * back-ends: put every call to the stand-ins and every developer tool there.
 */
export const WITH_STAND_INS = !import.meta.env.VITE_OPEN_API
