import { range } from 'es-toolkit'
import { splitRegisterBytes } from '@/on-site/codec'
import { accessPointLink } from '@/on-site/parameters/links'
import { createSciSingleSrameByModbus, SciParamReplyFrame } from '@/on-site/sci/frames'
import { parseHeader } from '@/on-site/sci/layout'
import { sendWithRetries, type SciLink } from '@/on-site/sci/request'

/** Where devices tell their serial number, four characters at a time. */
const serialAddresses = range(65541, 65549)

async function readSerial(link: SciLink, signal?: AbortSignal): Promise<string> {
  let told = ''
  for (const address of serialAddresses) {
    const frame = createSciSingleSrameByModbus(address)
    const reply = await sendWithRetries(link, () => ({ frame }), 4, 200, signal).catch(() => undefined)
    const value = reply && parseHeader(reply, SciParamReplyFrame).waveTotalNumber
    if (!value) break
    told += String.fromCharCode(...splitRegisterBytes(value, 4).filter(Boolean))
  }
  return told
}

/**
 * Whether another device behind the access point answers than the one with the number `sn`. Only a number that the module lists
 * is another one's: some devices may tell theirs in another form.
 */
export async function isOtherDevice(link: SciLink, sn: string, signal?: AbortSignal): Promise<boolean> {
  const told = await readSerial(link, signal)
  if (!told || told === sn) return false
  const devices = await accessPointLink.topology({ signal }).catch(() => undefined)
  return Boolean(devices?.some((device) => device.sn === told))
}
