/*
 * Tests the HTTP client against a fake transport: what the user is told, when a request is sent
 * again and how identical requests share an answer. `setUp` builds a client that takes its replies
 * from a list in order, and records what was sent and what was said. Timers are faked, so a wait
 * ends only when the test moves the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { askQuietly, tellOnce } from '@/core/requests/who-tells'
import { createPage } from '@/runtime/page-instance'
import { createHttpClient, getRequestKey, type HttpClientOptions, type WireRequest } from './client'
import { timeZoneText } from './headers-store'
import { reasonOf } from './telling'

// Texts become the last part of their key, so the expected words don't depend on a language.
vi.mock('@/core/locale/i18n', () => ({ t: (key: string) => key.split('.').at(-1) }))

/**
 * Makes a new page on each call: two pages with the same path are still different ones.
 */
const pageAt = (path: string) => createPage({ name: path, route: { path }, params: {} }, {}, true)

type Outcome = { status?: number; body?: unknown } | { fail: string }

/** An outcome that is undefined stands for a request without an answer. */
function setUp(outcomes: (Outcome | undefined)[] = [], changes: Partial<HttpClientOptions> = {}) {
  const sent: WireRequest[] = []
  const said: string[] = []
  // Uses up the caller's own array. Once it is empty, a request stays open until it is aborted.
  const send: HttpClientOptions['send'] = (request) => {
    sent.push(request)
    const outcome = outcomes.shift()
    // Replaced at once, because the promise's executor runs before `send` returns. Aborting after
    // the reply has settled has no effect.
    let abort = (): void => undefined
    const reply = new Promise<{ status: number; body: unknown }>((resolve, reject) => {
      abort = () => reject(new Error('request:fail abort'))
      if (!outcome) return
      if ('fail' in outcome) reject(new Error(outcome.fail))
      else resolve({ status: outcome.status ?? 200, body: outcome.body })
    })
    return { abort, reply }
  }
  const onTokenInvalid = vi.fn()
  const client = createHttpClient({
    send,
    baseUrl: () => 'https://cloud/api',
    headers: () => ({ token: 'T' }),
    topPage: () => undefined,
    hasNetwork: async () => true,
    onAccessPoint: async () => false,
    onTokenInvalid,
    tell: (answer) => void said.push(reasonOf(answer)),
    ...changes,
  })
  return { client, sent, said, onTokenInvalid }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const ok = { body: { code: 10000, success: true, result: 1 } }

describe('replies', () => {
  // A reply with code 10001 is told in its own words, or as 'serverError' if it has none. With
  // 10002 a fixed text wins over the message, and the last two codes are passed on in silence.
  it.each([
    [{ body: { code: 10001, message: 'No' } }, 'No'],
    [{ body: { code: 10001 } }, 'serverError'],
    [{ body: { code: 10002, message: 'No' } }, 'overRequestLimit'],
    [{ status: 502, body: '<html>' }, 'serverError'],
    [{ status: 200, body: '<html>Welcome to our WiFi' }, 'serverError'],
    [{ status: 504, body: { error: 'Gateway Timeout' } }, 'serverError'],
    [{ body: { code: 40001, message: 'No' } }, undefined],
    [{ body: { code: 96002, message: 'No' } }, undefined],
  ])('resolves %j and says %j', async (outcome, expected) => {
    const { client, said } = setUp([outcome])
    const { body } = outcome
    // A body that isn't an object, such as an HTML page, resolves to an empty object.
    expect(await client.post('/a')).toEqual(typeof body === 'object' ? body : {})
    expect(said).toEqual(expected ? [expected] : [])
  })

  it.each([{ body: { code: 10001, message: 'No' } }, { fail: 'request:fail broken' }])(
    'leaves it to whoever asked to tell of a page that was left: %j',
    async (outcome) => {
      // The client asks for the top page through a function, so assigning `top` during the call
      // imitates leaving the page.
      let top = pageAt('pages/a')
      const { client, said } = setUp([outcome], { topPage: () => top })
      const call = client.post('/a').catch(() => undefined)
      // Another one of the same kind.
      top = pageAt('pages/a')
      await call
      expect(said).toEqual([])
    },
  )

  it('ends the sign-in for the token that was sent', async () => {
    const { client, onTokenInvalid } = setUp([{ body: { code: 40002 } }])
    await client.post('/a')
    expect(onTokenInvalid).toHaveBeenCalledWith('T')
  })
})

describe('failures', () => {
  it('sends a timed-out request again twice, then says so', async () => {
    // Four failures are ready but only three are used: the first attempt and two repeats.
    const { client, sent, said } = setUp(Array(4).fill({ fail: 'request:fail timeout' }))
    // The expectation is attached before the clock moves, or the rejection would arrive with
    // nobody handling it.
    const call = expect(client.post('/a')).rejects.toBeTruthy()
    await vi.advanceTimersByTimeAsync(5000)
    await call
    expect(sent).toHaveLength(3)
    expect(said).toEqual(['networkError'])
  })

  it('sends again with the sign-in of that moment, for the page that asked', async () => {
    let token = 'old'
    let top = pageAt('pages/a')
    const { client, sent } = setUp([{ fail: 'request:fail timeout' }, ok], {
      headers: () => ({ token }),
      topPage: () => top,
    })
    const call = client.post('/a', {}, { headers: { permissionCode: 'Save' } })
    // Half a second in, the first attempt has failed and the repeat is still to come, so token and
    // page change between the two.
    await vi.advanceTimersByTimeAsync(500)
    token = 'new'
    top = pageAt('pages/b')
    await vi.advanceTimersByTimeAsync(500)
    expect(await call).toEqual(ok.body)
    expect(sent.map(({ headers }) => headers)).toEqual([
      { token: 'old', routerUrl: 'pages/a', permissionCode: 'Save' },
      { token: 'new', routerUrl: 'pages/a', permissionCode: 'Save' },
    ])
  })

  const broken = { fail: 'request:fail abort statusCode:-1' }
  // Lives outside the test because the functions in the table read it whenever the client calls
  // them.
  let isLost = false
  it.each<[string, Outcome, Partial<HttpClientOptions>]>([
    ['a phone without a network', broken, { hasNetwork: async () => !isLost }],
    ['a cloud out of reach', broken, {}],
    ['a cloud that never answers', { fail: 'request:fail timeout' }, {}],
    ['a gateway without its cloud', { status: 503, body: '<html>' }, {}],
    ["a device's hotspot", ok, { onAccessPoint: async () => isLost }],
  ])(
    'are told once where something goes on asking, until an answer has come: %s',
    async (_, lost, changes) => {
      const outcomes: Outcome[] = []
      const { client, said } = setUp(outcomes, changes)
      const answerOf = tellOnce()
      const told: number[] = []
      // The loop assigns the shared flag itself, which switches the table's checks along with the
      // outcomes.
      for (isLost of [true, true, false, true]) {
        // Refills the same array, since `send` holds on to it; a new array would never reach the
        // client. Leftovers of the previous round go too, so they can't answer the next one.
        outcomes.splice(0, Infinity, ...Array(11).fill(isLost ? lost : ok))
        const question = answerOf(() => client.post('/state'))
        await vi.advanceTimersByTimeAsync(60_000)
        await question
        told.push(said.length)
      }
      // The rounds are lost, lost, answered, lost. The second loss adds nothing, and the answer in
      // the third makes the fourth worth telling again.
      expect(told).toEqual([1, 1, 1, 2])
    },
  )

  it('are told to nobody where the app asks quietly, not even early', async () => {
    const { client, said } = setUp(Array(11).fill(broken))
    const question = askQuietly(() => client.post('/news'))
    await vi.advanceTimersByTimeAsync(60_000)
    // A quiet question resolves to undefined instead of rejecting, even after a minute of
    // failures.
    expect([await question, said]).toEqual([undefined, []])
  })

  it('waits out a lost network every five seconds, and cancel ends the wait', async () => {
    // Twenty failures are more than the test uses, so it is cancel that ends the call and not a
    // lack of outcomes.
    const { client, sent, said } = setUp(Array(20).fill({ fail: 'request:fail abort statusCode:-1' }))
    const call = expect(client.post('/a')).rejects.toBeTruthy()
    await vi.advanceTimersByTimeAsync(4000)
    expect(said).toEqual([])
    // Brings the clock to eleven seconds: attempts at the start and about five and ten seconds
    // later make three.
    await vi.advanceTimersByTimeAsync(7000)
    expect(sent).toHaveLength(3)
    expect(said).toEqual(['networkError'])
    client.cancel()
    await call
    await vi.advanceTimersByTimeAsync(60_000)
    expect(sent).toHaveLength(3)
  })

  it('is stopped while it waits to send a timed-out request again', async () => {
    const { client, sent, said } = setUp(Array(4).fill({ fail: 'request:fail timeout' }))
    const call = expect(client.post('/a')).rejects.toMatchObject({ message: 'request:fail abort' })
    await vi.advanceTimersByTimeAsync(500)
    client.cancel()
    await call
    await vi.advanceTimersByTimeAsync(60_000)
    // A minute later there is still the one request, and a cancelled call is not reported as a
    // network error.
    expect([sent.length, said]).toEqual([1, []])
  })

  it('never sends again for another account', async () => {
    let userId = '1'
    const { client, sent, said } = setUp([{ fail: 'request:fail timeout' }, ok], {
      headers: () => ({ userId }),
    })
    const call = expect(client.post('/a')).rejects.toMatchObject({ message: 'request:fail abort' })
    await vi.advanceTimersByTimeAsync(500)
    // The account changes during the wait. The success that is ready for a repeat must stay
    // unused, and the call ends like a cancelled one.
    userId = '2'
    await vi.advanceTimersByTimeAsync(1000)
    await call
    expect([sent.length, said]).toEqual([1, []])
  })

  it('tells nobody else what was read for one account, but what became of an order', async () => {
    let userId = '1'
    // Takes the place of the access-point check, which comes before sending, to change the account
    // while the calls are under way. Its false lets them go on.
    const signInAnother = async () => {
      // All three have been asked for.
      await Promise.resolve()
      userId = '2'
      return false
    }
    // Handed out in the order of the calls: a read that succeeds, a read that fails and the order.
    // Both reads must end as aborted, whatever their own outcome.
    const replies = [ok, { fail: 'request:fail timeout' }, ok]
    const { client } = setUp(replies, { headers: () => ({ userId }), onAccessPoint: signInAnother })
    const reads = [client.post('/a'), client.post('/lost')]
    const order = client.post('/order', {}, { once: true })
    for (const read of reads) await expect(read).rejects.toMatchObject({ message: 'request:fail abort' })
    expect(await order).toEqual(ok.body)
  })

  it('is stopped before anything was sent', async () => {
    const { client, sent } = setUp([ok])
    const call = expect(client.post('/a')).rejects.toMatchObject({ message: 'request:fail abort' })
    // Follows in the same run of code as the call, before the client has reached the transport.
    client.cancel()
    await call
    expect(sent).toEqual([])
  })

  it('never sends again what creates or pays', async () => {
    const { client, sent } = setUp([{ fail: 'request:fail timeout' }, ok])
    // With no repeats allowed, the first timeout is final, although a success would be next in
    // line.
    await expect(client.post('/pay', {}, { timeoutRetry: 0 })).rejects.toBeTruthy()
    expect(sent).toHaveLength(1)
  })

  // The last two paths share a folder, yet only gridCodeSetting counts as on-site, so a rule by
  // folder would not do. In either case the call rejects and nothing is sent.
  it('sends nothing on a device access point, and says why outside the on-site pages', async () => {
    for (const [top, expected] of [
      ['pages/my/my', ['checkTips4']],
      ['pages/service/local-debug/localDebug', []],
      ['pages/international/service/quick-install/gridCodeSetting', []],
      ['pages/international/service/quick-install/selectPlant', ['checkTips4']],
    ] as const) {
      const topPage = () => pageAt(top)
      const { client, sent, said } = setUp([ok], { topPage, onAccessPoint: async () => true })
      await expect(client.post('/a')).rejects.toBeTruthy()
      expect(sent).toEqual([])
      expect(said).toEqual(expected)
    }
  })
})

describe('identical requests', () => {
  it('end with the answer of the newest, also when both start at once', async () => {
    // The first request never gets a reply of its own, so its caller can end only with the answer
    // to the second.
    const { client, sent, said } = setUp([undefined, ok])
    const ask = () => client.post('/a', { b: { c: 1 } })
    expect(await Promise.all([ask(), ask()])).toEqual([ok.body, ok.body])
    // Differs only in a nested value and is still a request of its own: it is sent as the third
    // and stays open.
    void client.post('/a', { b: { c: 2 } }).catch(() => undefined)
    await vi.advanceTimersByTimeAsync(0)
    expect(sent).toHaveLength(3)
    expect(said).toEqual([])
  })

  it('end with the answer of the newest when an older one waits to be sent again', async () => {
    const { client, sent } = setUp([{ fail: 'request:fail timeout' }, ok])
    const older = client.post('/a')
    await vi.advanceTimersByTimeAsync(500)
    expect(await client.post('/a')).toEqual(ok.body)
    expect(await older).toEqual(ok.body)
    await vi.advanceTimersByTimeAsync(10_000)
    // One attempt of the older call and one of the newer. The older one's repeat was dropped, or
    // ten more seconds would show a third.
    expect(sent).toHaveLength(2)
  })

  it('all end when they are cancelled, or when the next one is of another account', async () => {
    let token = 'old'
    // The first three requests stay open: cancel ends two of them, and the new token's request
    // ends the third.
    const { client } = setUp([undefined, undefined, undefined, ok], { headers: () => ({ token }) })
    const ended = [client.post('/a'), client.post('/a')].map((one) =>
      expect(one).rejects.toMatchObject({ message: 'request:fail abort' }),
    )
    await vi.advanceTimersByTimeAsync(0)
    client.cancel()
    await Promise.all(ended)

    const older = expect(client.post('/a')).rejects.toBeTruthy()
    // The path is the same but the sign-in is not, so the older call is rejected instead of
    // getting the other's answer.
    token = 'new'
    void client.post('/a')
    await older
  })

  it('share an answer where the cloud would do it twice', async () => {
    const { client, sent } = setUp([ok, ok])
    const create = () => client.post('/create', { name: 'Roof' }, { once: true })
    expect(await Promise.all([create(), create()])).toEqual([ok.body, ok.body])
    expect(sent).toHaveLength(1)
    // Sharing lasts only while the first is under way; after its answer the same call is sent
    // anew.
    await create()
    expect(sent).toHaveLength(2)
  })

  it('go out again once another change has taken their way', async () => {
    // The first 50 stays open and 60 is answered. The second 50 can't join the first, as 60 has
    // been sent since; it goes out itself, and its answer ends both.
    const { client, sent } = setUp([undefined, ok, ok])
    const limit = (value: number) => client.post('/limit', { value }, { once: true })
    const first = limit(50)
    await limit(60)
    expect(await Promise.all([limit(50), first])).toEqual([ok.body, ok.body])
    expect(sent.map(({ body }) => (body as { value: number }).value)).toEqual([50, 60, 50])
  })

  it('are known by method, path and content', () => {
    const key = (body: unknown) => getRequestKey({ method: 'post', path: '/a', body })
    // An object and its JSON text give the same key.
    expect(key({ b: 1 })).toBe(key('{"b":1}'))
    expect(key({ b: 1 })).not.toBe(key({ b: 2 }))
    expect(getRequestKey()).toBe('')
  })
})

it('writes the time zone as the server does', () => {
  // Offsets are minutes east of UTC: 330 is 5 hours 30, so '+05:30', and -210 is '-03:30'. Zero
  // gets no sign.
  expect([480, 330, -300, -210, 0].map(timeZoneText)).toEqual([
    '+08:00',
    '+05:30',
    '-05:00',
    '-03:30',
    '00:00',
  ])
})
