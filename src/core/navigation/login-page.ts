import { isInternationalSite } from '@/core/locale/locale-store'

/** Where one signs in on the current site. */
export const loginPage = () => (isInternationalSite() ? 'Intl_Login' : 'Login')
