import { packageAddress } from '@/core/http/package-address'
import { settings } from '@/core/settings/settings'
import { phone } from '@/phone'

export const getAppPackageName = (): string => settings.packageName

const installs = new Map<string, Promise<void>>()

/** A differential package is installed without a prompt, once a run: it takes effect at the next start. */
export function installUpdateSilently(url: string): Promise<void> {
  if (!phone.updates.available) return Promise.resolve()
  const running = installs.get(url) ?? install(url)
  installs.set(url, running)
  running.catch(() => installs.delete(url))
  return running
}

async function install(url: string): Promise<void> {
  const file = await phone.downloads.start(packageAddress(encodeURI(url))).done
  if (file.status !== 200) throw new Error(`The package answered ${file.status}.`)
  await phone.updates.install(file.path, { force: true })
}
