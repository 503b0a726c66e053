/** Power stage, device, group and id of a parameter in one number, as the point tables name it. */
export const convertModbusAddress = (
  powerstage: number | string,
  device: number | string,
  group: number | string,
  id: number | string,
): number => Number(powerstage) * 2 ** 20 + Number(device) * 65536 + Number(group) * 256 + Number(id)

export function decModbusToPowerstage(address: number | string) {
  const value = typeof address === 'string' && !/^\s*-?\d+\s*$/.test(address) ? NaN : Number(address)
  if (!Number.isInteger(value)) throw new Error('输入的字符串无法转换为有效的数字')
  if (value < 0 || value > 0xffffff) {
    throw new RangeError('输入的数字超出 3 字节所能表示的范围（0 - 16777215）')
  }
  return {
    powerstage: value >> 20,
    device: (value >> 16) & 0xf,
    group: (value >> 8) & 0xff,
    id: value & 0xff,
  }
}
