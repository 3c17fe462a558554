import { formRules } from '@/phone/core/validation'

export interface NewPassword {
  password: string
  confirmPassword: string
}

/** The text key of the first thing that is wrong with a new password. */
export function passwordFault({ password, confirmPassword }: NewPassword): string | undefined {
  if (!password) return 'tip.tip1035'
  if (!formRules('verifyNumABCTesu', password)) return 'tip.tip322'
  if (!confirmPassword) return 'tip.tip323'
  return confirmPassword === password ? undefined : 'tip.tip324'
}
