/*
 * Drives a simulated phone in and out of one access point and checks who answers it there. The
 * first test walks HTTP requests from mobile data to the access point and then to no network at
 * all; the second sends bytes over TCP and then leaves. The steps build on each other, since
 * `join` changes the same phone.
 */
import { expect, test, vi } from 'vitest'
import { simPhone, type SimNetwork } from '.'

const accessPoint: SimNetwork = {
  SSID: 'A1B2C3D4E5F6G7H8I9',
  internet: false,
  http: {
    '192.168.4.1': ({ method, path, body }) => {
      if (path === '/slow') return new Promise(() => undefined)
      return { status: 201, body: { method, path, body } }
    },
  },
  tcp: { '192.168.4.1:3000': (socket) => socket.onData((bytes) => socket.send(bytes.reverse())) },
}
const cloud = () => ({ body: { code: 10000 } })
const device = 'http://192.168.4.1'

test('an access point leads to its device and nowhere else', async () => {
  const phone = simPhone({ system: 'android', networks: [accessPoint], cloud })
  const heard: string[] = []
  phone.network.onChange(({ networkType }) => heard.push(networkType))
  // The 20 ms are there for `/slow`, whose promise never settles.
  const ask = (url: string) => phone.http.request({ url, method: 'post', body: { a: 1 }, timeout: 20 }).reply

  expect(await ask('https://cloud.example/api')).toMatchObject({ body: { code: 10000 } })
  // Mobile data would carry the request, but this address is refused outside its own access point.
  await expect(ask(`${device}/read?x=1`)).rejects.toThrow('request:fail abort statusCode:-1')
  phone.sim.join(accessPoint.SSID)
  expect(await ask(`${device}/read?x=1`)).toMatchObject({
    status: 201,
    body: { method: 'POST', path: '/read?x=1', body: '{"a":1}' },
  })
  await expect(ask(`${device}/slow`)).rejects.toThrow(/^request:fail timeout$/)
  // Mobile data is still on here; a joined network without internet takes precedence over it.
  await expect(ask('https://cloud.example/api')).rejects.toThrow('request:fail abort statusCode:-1')
  phone.sim.mobileData = false
  phone.sim.join()
  // Switching mobile data off tells no listener by itself, only the two joins do. Had it stayed
  // on, the second entry would be "4g".
  expect(heard).toEqual(['wifi', 'none'])
})

test('a TCP connection carries bytes both ways until the phone leaves the network', async () => {
  const phone = simPhone({ system: 'ios', networks: [accessPoint], joined: accessPoint.SSID })
  const connection = await phone.tcp.connect({ address: '192.168.4.1', port: 3000 })
  const message = vi.fn()
  const closed = vi.fn()
  connection.onMessage(message)
  connection.onClose(closed)
  await connection.write(Uint8Array.of(1, 2))
  await vi.waitFor(() => expect(message).toHaveBeenCalledExactlyOnceWith(Uint8Array.of(2, 1)))
  // Leaving closes the connection within this call, so the next line needs no waiting.
  phone.sim.join()
  expect(closed).toHaveBeenCalledOnce()
  await expect(connection.write(Uint8Array.of(3))).rejects.toThrow('closed')
  await expect(phone.tcp.connect({ address: '192.168.4.1', port: 3000 })).rejects.toThrow('Nobody answers')
})
