import { settings } from '@/core/settings/settings'
import { phone } from '@/phone'

export const getAppPackageName = (): string => settings.packageName

/** A differential package is installed without a prompt and takes effect at the next start. */
export async function installUpdateSilently(url: string): Promise<void> {
  const file = await phone.downloads.start(encodeURI(url)).done
  await phone.updates.install(file.path, { force: true })
}
