import { systemInfo } from '@/kit/system'

/** Every other system is handled like Android. */
export const isIosDvr = (): boolean => systemInfo().os === 'ios'
