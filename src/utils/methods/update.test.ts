// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { uappCheckUpdate } from '@/api/account'
import { modal, notice } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { getGlobalStore } from '@/store'
import { checkAppUpdate } from './update'

vi.mock('@/api/account', () => ({ uappCheckUpdate: vi.fn() }))
// Only the dialog is replaced; `toast` stays real, so a failure can be read from `notice`.
vi.mock('@/platform/feedback', async original => ({ ...(await original<object>()), modal: vi.fn() }))

const address = 'https://shop.example/app.apk'
const newer = { error: 0, has_new_version: 1, update_download_url: address } as const
const failed = '新版本安装失败，请稍后...'
const download = vi.fn()
const install = vi.fn()

// Sets up an update that succeeds at every step: newer version, consent, download, installation. A
// case then changes just the step it is about.
beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(shell, { platform: 'android', version: '6.76.0', update: { download, install } })
  getGlobalStore().manageapp.auto_upgrade = 1
  vi.mocked(uappCheckUpdate).mockResolvedValue(newer)
  vi.mocked(modal).mockResolvedValue({ confirm: true, cancel: false })
  download.mockResolvedValue({ statusCode: 200, file: 'app.apk' })
  install.mockResolvedValue(undefined)
  // The notice is shared state that clearing the mocks doesn't reach; a text from the case before
  // would otherwise pass for this one's.
  notice.value = undefined
})

// Each reply fails another part of the check that comes before the dialog: no new version, no
// address, or an error other than 0.
test.each([
  ['no newer version', { ...newer, has_new_version: 0 }],
  ['no address', { ...newer, update_download_url: '' }],
  ['a refusal', { error: 1, message: '' }],
] as const)('%s asks nothing', async (_, reply) => {
  vi.mocked(uappCheckUpdate).mockResolvedValue(reply)
  await checkAppUpdate()
  expect(modal).not.toHaveBeenCalled()
})

test('without automatic updates nothing is looked for', async () => {
  getGlobalStore().manageapp.auto_upgrade = 0
  await checkAppUpdate()
  expect(uappCheckUpdate).not.toHaveBeenCalled()
})

test('a declined update changes nothing', async () => {
  vi.mocked(modal).mockResolvedValue({ confirm: false, cancel: true })
  await checkAppUpdate()
  expect(download).not.toHaveBeenCalled()
})

// The number counts installations, the last column is the notice. A 404 resolves rather than
// throws, so it ends without a notice; a wrong signature fails inside `install`, which has
// therefore been called once. The last case turns https: into http:, which is turned down before
// any download.
test.each([
  ['installs', () => {}, 1, undefined],
  ['drops an answer that is no package', () => download.mockResolvedValue({ statusCode: 404, file: '' }), 0, undefined],
  ['tells a lost connection', () => download.mockRejectedValue(new Error('Network Error')), 0, failed],
  ['tells a wrong signature', () => install.mockRejectedValue(new Error('signature')), 1, failed],
  [
    'takes nothing that did not come over HTTPS',
    () => vi.mocked(uappCheckUpdate).mockResolvedValue({ ...newer, update_download_url: address.replace('s:', ':') }),
    0,
    failed,
  ],
])('an accepted update %s', async (_, arrange, installed, text) => {
  arrange()
  await checkAppUpdate()
  expect(install).toHaveBeenCalledTimes(installed)
  expect(notice.value?.title).toBe(text)
})
