import { UserRole } from '@/core/enums'

/** Goes by the name of a firm, everybody else by his own. */
export const isFirm = (roleKey: string | undefined): boolean => roleKey === UserRole.DISTRIBUTOR

/** Has plants or serves their owners; everybody else works for the platform. */
export const isCustomer = (roleKey: string | undefined): boolean =>
  roleKey === UserRole.OWNER || roleKey === UserRole.DISTRIBUTOR
