/** The customer's side of the demo shop's chat: it asks for news every second. */
const at = id => document.getElementById(id)
const states = { queued: '排队中，请稍候', live: '客服正在为您服务', ended: '会话已结束，再次留言将开始新的会话' }
const kinds = { voice: '[语音]', coupon: '[优惠券]' }
let shops = []
/**
 * Holds the JSON text of the messages drawn last. refresh compares against it, so a poll that
 * brings nothing new leaves the list and the reader's scroll position alone.
 */
let shown = ''

async function ask(path, options) {
  const reply = await fetch(`/api/demo/customer/${path}`, options)
  return reply.json()
}
const person = () => ({ shop: at('shop').value, member: at('member').value })

/**
 * Polls again right after the post, so the result shows without waiting for the next tick of the
 * timer.
 */
async function act(deed, text = '') {
  const body = JSON.stringify({ ...person(), deed, text })
  await ask('chat', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  await refresh()
}

/**
 * Messages go in through textContent, so markup in them stays plain text. An image path such as
 * demo/goods-3.svg becomes /attachment/demo/goods-3.svg, while one that starts with http or a
 * slash is kept.
 */
function draw({ msg_type, client_type, body }) {
  const row = document.createElement('li')
  row.className = client_type === 2 ? 'own' : ''
  const { goods, order } = body
  if (msg_type === 'image') {
    const picture = new Image()
    picture.src = /^(https?:|\/)/.test(body.image) ? body.image : `/attachment/${body.image}`
    row.append(picture)
  } else if (goods) row.textContent = `[商品] ${goods.title}`
  else if (order) row.textContent = `[订单] ${order.order_no ?? order.order?.order_no}`
  else row.textContent = body.text ?? kinds[msg_type]
  return row
}

async function refresh() {
  const { state, typing, messages } = await ask(`chat?${new URLSearchParams(person())}`)
  at('state').textContent = typing ? '客服正在输入…' : (states[state] ?? '还没有会话')
  const now = JSON.stringify(messages)
  if (now === shown) return
  shown = now
  at('messages').replaceChildren(...messages.map(draw))
  // The browser clamps this to the largest possible offset, which puts the newest message in view.
  at('messages').scrollTop = 1e9
}

const fill = (select, rows) => select.replaceChildren(...rows.map(row => new Option(row.nickname ?? row.name, row.id)))

function chooseShop() {
  fill(at('member'), shops.find(shop => String(shop.id) === at('shop').value).members)
  void refresh()
}

at('shop').addEventListener('change', chooseShop)
at('member').addEventListener('change', refresh)
at('form').addEventListener('submit', event => {
  event.preventDefault()
  const { value } = at('text')
  // Setting the value by script fires no input event, so clearing the field sends no untyping.
  at('text').value = ''
  if (value.trim()) void act('write', value)
})
at('text').addEventListener('input', () => void act(at('text').value ? 'typing' : 'untyping'))
document.querySelectorAll('[data-deed]').forEach(button => {
  button.addEventListener('click', () => act(button.dataset.deed))
})

// The shops must be stored before chooseShop searches them, and the timer starts last, so no poll
// leaves without a shop and member.
void ask('people').then(reply => {
  shops = reply.shops
  fill(at('shop'), shops)
  chooseShop()
  setInterval(refresh, 1000)
})
