import { ofSite } from '@/core/navigation/twins'

/** Where one signs in on the current site. */
export const loginPage = () => ofSite('Login')
