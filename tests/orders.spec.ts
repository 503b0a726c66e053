/*
 * Plays orders and payments through the app's pages against a simulated cloud and wallet, at
 * moments when an answer is late, lost or overtaken by another step. open signs in an owner,
 * starts the app and goes to a page; from there the tests tap like a user or use the app's
 * navigator to lay pages above one another. fault and hold shape an answer, so they have to stand
 * before the tap that sends its request. Results are read from the pages' texts and from the
 * simulation's list of payments, which would show a second payment even if the page did not.
 */
import { expect, fault, hears, hold, knowPhone, shown, test, type Page } from './app'

const unpaid = 'F202601000001'
const alsoUnpaid = 'F202601000005'

async function open(page: Page, name: string, params?: Record<string, unknown>): Promise<void> {
  await knowPhone(page, { as: 'owner', lang: 'en_US' })
  await page.goto('/?phone=android')
  // The page has loaded before the app has started; only when it is ready can it be told to open
  // something.
  await page.waitForFunction(() => window.app?.ready)
  await page.evaluate(([to, given]) => window.app!.open(to, given), [name, params] as const)
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * void keeps evaluate from sending the merged wallet back to the test.
 */
const wallet = (page: Page, change: object) =>
  page.evaluate((given) => void Object.assign(window.sim.wallet, given), change)
/**
 * Asks the simulation and not the page, so the count outlives a reload and includes payments of
 * which the page knows nothing.
 */
const payments = async (page: Page) => ((await (await page.request.get('/sim/wallet')).json()) as []).length
/**
 * The exact name keeps buttons such as "Pay again" out, and shown limits the search to the payment
 * page.
 */
const pay = (page: Page) => shown(page, 'OrderPay').getByRole('button', { name: 'Pay', exact: true })

test('a payment counts without a word from the payment app, also when the app was killed meanwhile', async ({
  page,
}) => {
  await open(page, 'OrderPay', { orderNo: unpaid })
  await wallet(page, { answers: 'nothing', time: 60_000 })
  await pay(page).click()
  // The payment has to be booked before the reload, or there would be nothing for the restarted
  // app to find.
  await expect.poll(() => payments(page)).toBe(1)
  // The reload stands for the killed app: what the page held in memory is gone, yet the result
  // must come up without another tap.
  await page.reload()
  await page.waitForFunction(() => window.app?.ready)
  await expect(shown(page, 'OrderResult')).toContainText('Payment successful')
  expect(await payments(page)).toBe(1)
})

test('an unknown payment is not confirmed until the cloud knows, and never offers to pay again', async ({
  page,
}) => {
  await open(page, 'OrderPay', { orderNo: unpaid })
  await wallet(page, { answers: 'unknown' })
  await page.request.post('/sim/work', { data: { kind: 'payment', at: 3 } })
  await pay(page).click()
  const result = shown(page, 'OrderResult')
  // A passing state: that no second payment is offered is checked while it lasts, and afterwards
  // the same page has to turn to success by itself.
  await expect(result).toContainText('Payment not confirmed yet')
  await expect(result.getByRole('button', { name: 'Pay again' })).toHaveCount(0)
  await expect(result).toContainText('Payment successful')
})

test('two taps make one order and one payment, and a notice does not hide the result', async ({ page }) => {
  await open(page, 'TrafficRecharge')
  const recharge = shown(page, 'TrafficRecharge')
  await recharge.getByRole('checkbox', { name: '30817001P230500011' }).click()
  await recharge.getByRole('checkbox', { name: '30817002P230600022' }).click()
  await recharge.getByRole('radio', { name: '6 months' }).click()
  await recharge.getByRole('button', { name: /Check out/ }).click()
  // The double click leaves no pause in which the page could be looked at between the taps. The
  // count of order numbers further down shows whether both came through.
  await shown(page, 'OrderConfirm').getByRole('button', { name: 'Place order' }).dblclick()
  await expect(shown(page, 'OrderPay')).toContainText('￥100')

  await fault(page, {
    path: 'getSystemNotice',
    kind: 'answer',
    result: { id: '9', title: 'Maintenance', content: 'On Sunday' },
  })
  // The notice is there before the cloud has said how the order stands.
  await fault(page, { path: 'getFlowOrderByNo', kind: 'slow', delay: 0 })
  await fault(page, { path: 'getFlowOrderByNo', kind: 'slow', delay: 4000 })
  await pay(page).dblclick()
  await shown(page, 'AppNotice').getByRole('button', { name: 'Got it' }).click()
  await expect(shown(page, 'OrderResult')).toContainText('Payment successful')
  expect(await payments(page)).toBe(1)

  await shown(page, 'OrderResult').getByRole('button', { name: 'Back to orders' }).click()
  // Orders placed during a test have a number of N and digits, while the prepared ones used here
  // begin with F2026 or M2026. The pattern thus counts new orders alone.
  await expect(shown(page, 'MyOrder').getByText(/^N\d+$/)).toHaveCount(1)
  await page.goBack()
  // One step back from the list reaches the recharge page, so the pages for confirming, paying and
  // the result no longer lie between. The 0 says that both ordered modules have left the
  // selection.
  await expect(recharge.getByRole('button', { name: 'Check out (0)' })).toBeVisible()
})

test('an order is canceled, received and deleted although the answer was lost', async ({ page }) => {
  await open(page, 'MyOrder')
  const orders = shown(page, 'MyOrder')
  for (const [name, path, told] of [
    ['Cancel order', '/cancelOrder', 'Order canceled'],
    ['Confirm receipt', '/confirmReceive', 'Receipt confirmed'],
    ['Delete order', '/deleteOrder', 'Order deleted'],
  ] as const) {
    // The cloud carries the request out but its answer is lost, so the message has to come from
    // finding out how the order stands. Each path gets its fault just before its own tap.
    await fault(page, { path, kind: 'unheard' })
    await orders.getByRole('button', { name }).last().click()
    // The last button of the dialog is the one that goes ahead.
    await page.getByRole('alertdialog').getByRole('button').last().click()
    await expect(page.getByText(told)).toBeVisible()
  }
})

test('who goes back before the answer finds no payment for what he has canceled', async ({ page }) => {
  await open(page, 'MyOrder', { orderType: 1 })
  const order = shown(page, 'MyOrder').locator('article').last()
  await order.getByText(unpaid).click()
  const details = shown(page, 'OrderDetails')
  // hold keeps the answer back until the function it returns is called. Here that gives the user
  // time to confirm, leave the details and see the list again.
  const answer = await hold(page, '/cancelOrder')
  await details.getByRole('button', { name: 'Cancel order' }).click()
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await details.getByRole('button', { name: 'Back' }).click()
  // As long as the answer is held, the list still shows the old state. After the release it has to
  // change where it stands, for nothing here reloads it.
  await expect(order.getByRole('button', { name: 'Pay now' })).toBeVisible()
  await answer()
  await expect(order).toContainText('Canceled')
  await expect(order.getByRole('button', { name: 'Pay now' })).toHaveCount(0)
})

test('an order whose answer was lost is looked for, not placed again', async ({ page }) => {
  await open(page, 'TrafficRecharge')
  const recharge = shown(page, 'TrafficRecharge')
  await recharge.getByRole('checkbox', { name: '30817001P230500011' }).click()
  await recharge.getByRole('radio', { name: '1 year' }).click()
  await recharge.getByRole('button', { name: /Check out/ }).click()
  // The order is taken, only its answer is lost. Exactly one new number in the list then means
  // that the app found the order and did not send it a second time.
  await fault(page, { path: 'submitOrder', kind: 'unheard' })
  await shown(page, 'OrderConfirm').getByRole('button', { name: 'Place order' }).click()
  const orders = shown(page, 'MyOrder')
  await expect(page.getByText('Your order may have been placed')).toBeVisible()
  await expect(orders.getByText(/^N\d+$/)).toHaveCount(1)
  await page.goBack()
  await expect(recharge.getByRole('button', { name: 'Check out (0)' })).toBeVisible()
})

test('modules that were chosen far down the list stay chosen while another order is paid', async ({
  page,
}) => {
  await open(page, 'TrafficRecharge')
  const recharge = shown(page, 'TrafficRecharge')
  await recharge.getByText('All', { exact: true }).click()
  const last = recharge.getByRole('checkbox', { name: '30817018T2401R13' })
  // Both steps are repeated together until the box is ticked, since the wanted row may come into
  // reach only after scrolling. The timeout of one second keeps a failed try short, and check,
  // unlike click, leaves a ticked box alone.
  await expect(async () => {
    await recharge.getByRole('checkbox', { name: '30817014T2401R9' }).scrollIntoViewIfNeeded()
    // A tap that came late mustn't be taken back by the next one.
    await last.check({ timeout: 1000 })
  }).toPass()
  await recharge.getByRole('radio', { name: '6 months' }).click()
  // push lays the payment page over the recharge page, which keeps its choice beneath.
  await page.evaluate((orderNo) => window.app!.navigator.push('OrderPay', { orderNo }), unpaid)
  await pay(page).click()
  await expect(shown(page, 'OrderResult')).toContainText('Payment successful')
  // A single step is enough, because the result has taken the place of the payment page.
  await page.evaluate(() => window.app!.navigator.back())
  await recharge.getByRole('button', { name: 'Check out (1)' }).click()
  await expect(shown(page, 'OrderConfirm')).toContainText('30817018T2401R13')
})

test('who closes the app while he orders is told at the next start, and makes no second order', async ({
  page,
}) => {
  await open(page, 'TrafficRecharge')
  const order = async () => {
    const recharge = shown(page, 'TrafficRecharge')
    await recharge.getByRole('checkbox', { name: '30817001P230500011' }).click()
    await recharge.getByRole('radio', { name: '1 year' }).click()
    await recharge.getByRole('button', { name: /Check out/ }).click()
    await shown(page, 'OrderConfirm').getByRole('button', { name: 'Place order' }).click()
  }
  const arrived = new Promise<void>((resolve) => {
    // fetch delivers the order to the cloud, but the route is never fulfilled, so the page waits
    // for an answer that does not come. times: 1 leaves the second attempt alone.
    void page.route('**/submitOrder', (route) => route.fetch().then(() => resolve()), { times: 1 })
  })
  await order()
  // Leaving earlier could cut the request off before the order exists, and the next start would
  // have nothing to tell.
  await arrived
  await page.goto('/?phone=android')
  const note = page.getByRole('alertdialog')
  await expect(note).toContainText('Data plan recharge')
  await note.getByRole('button').click()
  await page.evaluate(() => window.app!.open('TrafficRecharge'))
  await order()
  // The same choice as before leads to the list with the order already placed, not to another one.
  await expect(shown(page, 'MyOrder').getByText(/^N\d+$/)).toHaveCount(1)
})

test('whoever leaves hears that his order was placed, and ordering the same again leads to it', async ({
  page,
}) => {
  await open(page, 'TrafficRecharge')
  const recharge = shown(page, 'TrafficRecharge')
  const confirm = shown(page, 'OrderConfirm')
  const order = async () => {
    await recharge.getByRole('checkbox', { name: '30817001P230500011' }).click()
    await recharge.getByRole('radio', { name: '1 year' }).click()
    await recharge.getByRole('button', { name: /Check out/ }).click()
    await confirm.getByRole('button', { name: 'Place order' }).click()
  }
  const answer = await hold(page, 'submitOrder')
  await order()
  await confirm.getByRole('button', { name: 'Back' }).click()
  // Meanwhile its module can't get into a second order, and another one's tick stays.
  const other = recharge.getByRole('checkbox', { name: '30817002P230600022' })
  // The label gains a note while the order is under way, hence the pattern in place of the exact
  // name used for ticking.
  await expect(recharge.getByRole('checkbox', { name: /30817001P230500011 Being ordered/ })).toBeDisabled()
  await other.click()
  // hears gets the release function itself, so the answer is let go from in there and not before
  // the call.
  await hears(page, answer, 'Order placed')
  // The 1 is the other module's tick; the ordered one no longer counts.
  await expect(recharge.getByRole('button', { name: 'Check out (1)' })).toBeVisible()
  // Unticked again, so that the next order has the same single module and the same period as the
  // first.
  await other.click()

  await order()
  await expect(pay(page)).toBeVisible()
  // A notification opens the same page above: the one beneath still learns that its modules are ordered.
  await page.evaluate(() => window.app!.navigator.push('TrafficRecharge'))
  // Two steps leave the pushed page and the payment page, which brings up the recharge page that
  // was opened first.
  await page.evaluate(() => window.app!.navigator.back(2))
  await expect(recharge.getByRole('button', { name: 'Check out (0)' })).toBeVisible()
  await page.evaluate(() => void window.app!.navigator.push('MyOrder'))
  // Ordered twice, yet one number: the second attempt led to the payment of the first order.
  await expect(shown(page, 'MyOrder').getByText(/^N\d+$/)).toHaveCount(1)
})

test('a lost order can be placed again once the user has seen that it is not there', async ({ page }) => {
  await open(page, 'TrafficRecharge')
  const recharge = shown(page, 'TrafficRecharge')
  const order = async () => {
    await recharge.getByRole('checkbox', { name: '30817001P230500011' }).click()
    await recharge.getByRole('radio', { name: '1 year' }).click()
    await recharge.getByRole('button', { name: /Check out/ }).click()
    await shown(page, 'OrderConfirm').getByRole('button', { name: 'Place order' }).click()
  }
  let lose = (): void => undefined
  // The promise runs its callback at once, so lose already points to resolve when the route below
  // is set up.
  const left = new Promise<void>((resolve) => (lose = resolve))
  // The request waits for lose and is then aborted, so this order does not reach the cloud, unlike
  // those whose answer alone is lost. The route serves once, which lets the later attempt pass.
  await page.route('**/submitOrder', (route) => left.then(() => route.abort()), { times: 1 })
  await order()
  await page.goBack()
  await expect(recharge).toBeVisible()
  lose()
  await expect(page.getByText('Your order may have been placed')).toBeVisible()
  await recharge.getByText('My orders').click()
  // An older order in view shows that the list has loaded, and so that the user could see the new
  // one missing. Going back before that would not settle the question.
  await expect(
    shown(page, 'MyOrder')
      .getByText(/^F2026/)
      .first(),
  ).toBeVisible()
  await page.goBack()
  await order()
  await expect(pay(page)).toBeVisible()
})

test('an order waits for the address that is being saved', async ({ page }) => {
  const address = { address: 'Guanqian 1', city: 'Suzhou', country: 'China', province: 'Jiangsu' }
  const saved = { ...address, id: '7', phone: '13812345678', userName: 'Old Wang' }
  // A fixed saved address gives the order a recipient from the start, so an order sent too early
  // would carry that one.
  await page.route('**/queryUserAddress', (route) => route.fulfill({ json: { code: 10000, result: saved } }))
  await open(page, 'ModuleRepurchase')
  await shown(page, 'ModuleRepurchase').getByRole('button', { name: '立即购买' }).click()
  await page.getByRole('button', { name: 'Old Wang' }).click()
  const form = shown(page, 'ModuleShoppingAddress')
  await form.getByPlaceholder('Recipient').fill('New Li')
  const answer = await hold(page, 'addUserAddress')
  await form.getByRole('button', { name: 'Save' }).click()
  // The save is still open, so leaving raises a question, and the next line confirms it.
  await page.goBack()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click()
  // Listening starts before the tap and is awaited only after the address has been saved. A
  // request sent too early is caught as well, and shows itself by the old recipient.
  const order = page.waitForRequest('**/createOrder')
  await page.getByRole('button', { name: '提交订单' }).click()
  await answer()
  expect((await order).postDataJSON()).toMatchObject({ recipient: 'New Li' })
})

test('going back stops a payment that has not begun, and a list knows of one that it does not show yet', async ({
  page,
}) => {
  await open(page, 'MyOrder')
  const orders = shown(page, 'MyOrder')
  const offers = orders.getByRole('button', { name: 'Pay now' })
  await expect(offers).toHaveCount(2)
  await offers.first().click()
  const prepared = await hold(page, 'prePay')
  const asked = page.waitForRequest('**/prePay')
  await pay(page).click()
  // Makes sure that the request is on its way before the user goes back; otherwise the held answer
  // would belong to nothing.
  await asked
  await page.goBack()
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('not paid yet')
  await prepared()
  await question.getByRole('button', { name: 'Continue payment' }).click()
  // The answer came while the question was open. Choosing to continue keeps the user on the page
  // but does not revive the stopped attempt; paying takes a new tap.
  expect(await payments(page)).toBe(0)

  await pay(page).click()
  await expect(shown(page, 'OrderResult')).toContainText('Payment successful')
  // The release function is dropped, so the list gets no fresh answer. The new state and the drop
  // from two offers to one have to come from what the app knows of the payment itself.
  await hold(page, 'listOrder')
  await shown(page, 'OrderResult').getByRole('button', { name: 'Back to orders' }).click()
  await expect(orders.getByText('Payment successful')).toBeVisible()
  await expect(offers).toHaveCount(1)
})

test('a late answer pays no order that the user has left for another one', async ({ page }) => {
  await open(page, 'OrderPay', { orderNo: unpaid })
  const prepared = await hold(page, 'prePay')
  const asked = page.waitForRequest('**/prePay')
  await pay(page).click()
  await asked
  await page.evaluate((orderNo) => window.app!.navigator.push('OrderPay', { orderNo }), alsoUnpaid)
  // The hold has caught the first order's request; this one gets its answer and is paid while the
  // other still waits.
  await pay(page).click()
  await expect(shown(page, 'OrderResult')).toContainText(alsoUnpaid)
  await prepared()
  await page.evaluate(() => window.app!.navigator.back())
  await expect(pay(page)).toBeEnabled()
  // The one payment is that of the second order. Had the late answer gone on to pay, there would
  // be two.
  expect(await payments(page)).toBe(1)
})

test('whether an order may be paid already is asked on its own page, not on the next one', async ({
  page,
}) => {
  await open(page, 'MyOrder')
  // The last attempt was canceled long ago; the one before may have gone through.
  const attempt = { payId: '1', payType: 1, time: 0, word: 'canceled', doubt: true }
  // The key joins the field's name and the number with a space, as in "orderNo F202601000001". It
  // has to match the order opened below, or the app finds no attempt for it.
  const notes = JSON.stringify({ [`orderNo ${unpaid}`]: attempt })
  await page.evaluate((text) => localStorage.setItem('payments', text), notes)
  const show = (orderNo: string) =>
    page.evaluate((named) => window.app!.navigator.push('OrderDetails', { orderNo: named }), orderNo)
  await show(unpaid)
  await shown(page, 'OrderDetails').getByRole('button', { name: 'Cancel order' }).click()
  const answer = await hold(page, 'getFlowOrderByNo')
  const asked = page.waitForRequest('**/getFlowOrderByNo*')
  const question = page.getByRole('alertdialog')
  await question.getByRole('button', { name: 'Confirm' }).click()
  // The check has begun for the first order before the second one's page covers it, so its answer
  // arrives under the wrong page.
  await asked
  await show(alsoUnpaid)
  await expect(shown(page, 'OrderDetails')).toContainText(alsoUnpaid)
  await answer()
  await page.evaluate(() => window.app!.navigator.back())
  // The dialog is looked for only after the way back, on the page of the order that it concerns.
  await expect(question).toContainText('may have been paid already')
})

test('an order that changes while it is paid is shown as it is now', async ({ page }) => {
  await open(page, 'OrderPay', { orderNo: unpaid })
  // Cancels the order between the tap and the payment's preparation. The address is derived from
  // the caught one, "order/prePay" becoming "rechargeOrder/cancelOrder", and the page's headers
  // make it the same user's request. The cancellation is awaited first, so prePay meets an order
  // that is already canceled.
  await page.route('**/prePay', async (route) => {
    const url = route.request().url().replace('order/prePay', 'rechargeOrder/cancelOrder')
    const headers = await route.request().allHeaders()
    await page.request.post(url, { headers, data: { orderNo: unpaid } })
    await route.continue()
  })
  await pay(page).click()
  await expect(page.getByText('The order has changed meanwhile')).toBeVisible()
  await expect(shown(page, 'OrderDetails')).toContainText('Canceled')
})

test('an order that is canceled while it is paid names the hotline, also later', async ({ page }) => {
  await open(page, 'OrderPay', { orderNo: unpaid })
  await page.request.post('/sim/work', { data: { kind: 'payment', ends: 'never' } })
  // The cloud looks at the time before it hears of the payment.
  await page.route('**/getFlowOrderByNo*', async (route) => {
    const reply = await route.fetch()
    const answer = (await reply.json()) as { result: object }
    // Until the wallet has a payment the true state passes through, so that the page can begin to
    // pay at all; from then on each answer carries the changed one.
    if (await payments(page)) Object.assign(answer.result, { state: 109 })
    await route.fulfill({ json: answer })
  })
  await pay(page).click()
  for (const name of ['OrderResult', 'OrderDetails']) {
    const order = shown(page, name)
    await expect(order).toContainText('a payment for it may have gone through')
    await expect(order.getByRole('button', { name: 'Service hotline' })).toBeVisible()
    // The first round moves from the result to the details, the second opens the details afresh.
    // The warning thus has to survive a new page, and the deletion below starts from one.
    await page.evaluate((orderNo) => window.app!.navigator.push('OrderDetails', { orderNo }), unpaid)
  }
  await shown(page, 'OrderDetails').getByRole('button', { name: 'Delete order' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('a payment for it may have gone through')
  // The page still asks when the test is over.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('My Orders show what they showed before an invoice was asked for', async ({ page }) => {
  await open(page, 'MyOrder', { orderType: 0 })
  const orders = shown(page, 'MyOrder')
  await orders.getByRole('button', { name: 'Request invoice' }).first().click()
  await expect(shown(page, 'IssueInvoice')).toContainText('M2026')
  await page.goBack()
  await expect(orders.getByText(/^M2026/).first()).toBeVisible()
  // Both kinds of number have to be there: if the list had been narrowed for the invoice, one of
  // them could be missing.
  await expect(orders.getByText(/^F2026/).first()).toBeVisible()
})

test('an order has one invoice; a company gets none without its tax number after a look at a saved person', async ({
  page,
}) => {
  await open(page, 'MyOrder', { orderType: 1 })
  const order = (number: string) => shown(page, 'MyOrder').locator('article', { hasText: number })
  // The order has to be visible first, since the count of 0 below would also hold for a list that
  // is still empty.
  await expect(order('F202601000013')).toBeVisible()
  await expect(order('F202601000013').getByRole('button', { name: 'Request invoice' })).toHaveCount(0)
  await order('F202601000015').getByRole('button', { name: 'Request invoice' }).click()

  const list = shown(page, 'IssueInvoice')
  // The first number already has its invoice and must not be found. The second replaces it in the
  // filter, so that "Select all" afterwards takes just this order.
  for (const [number, found] of [
    ['F202601000013', 'Nothing found'],
    ['F202601000015', 'F202601000015'],
  ] as const) {
    await list.getByRole('button', { name: 'Filter' }).click()
    await page.getByPlaceholder('Enter the order number').fill(number)
    await button(page, 'OK').click()
    await expect(list).toContainText(found)
  }
  await list.getByRole('checkbox', { name: 'Select all' }).click()
  await button(page, 'Next').click()
  await page.getByRole('alertdialog').getByRole('button').last().click()

  const form = shown(page, 'SubInvoice')
  await button(page, 'Special VAT invoice').click()
  await form.getByRole('button', { name: 'Saved invoice titles' }).click()
  await page.getByText('王小明').click()
  await button(page, 'General VAT invoice').click()
  // Picking the saved person in between must not linger: back on the general invoice the company
  // is still chosen, and its tax number is still asked for.
  await expect(button(page, 'Company')).toHaveAttribute('aria-pressed', 'true')
  await expect(form).toContainText('Company tax number')
})
