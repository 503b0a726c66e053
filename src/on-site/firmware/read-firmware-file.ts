import { phone, type Files } from '@/phone'

/** The bytes of a firmware package, or of one part, kept on the phone; nothing when it is gone. */
export async function getBufferbyFileName(
  name: string,
  files: Pick<Files, 'exists' | 'read'> = phone.files,
): Promise<Uint8Array | undefined> {
  const path = `saved/${name.split('/').pop()}`
  return (await files.exists(path)) ? files.read(path) : undefined
}
