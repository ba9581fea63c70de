// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { explanation, modals } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { askPermissions, authorizeUtils } from './authorizeUtils'

const camera = 'android.permission.CAMERA'
const write = 'android.permission.WRITE_EXTERNAL_STORAGE'
const none = { granted: [], deniedPresent: [], deniedAlways: [] }
const asked = vi.fn()

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  asked.mockReset()
  shell.platform = 'android'
  // Storage is already held and the camera is not, so only a question about the camera reaches the
  // system request.
  shell.permissions = { held: async name => name === write, request: asked, openSettings: async () => {} }
})

test.each([
  ['granted', { ...none, granted: [camera] }, 1],
  ['refused this time', { ...none, deniedPresent: [camera] }, 0],
  ['refused for good', { ...none, deniedAlways: [camera] }, -1],
  ['no answer', none, 0],
])('%s: the card stands while the system asks', async (_, answer, expected) => {
  // These expectations run inside the request, which proves that the card is up before the system
  // asks; the check after the call proves that it is taken down again.
  asked.mockImplementation(async () => {
    expect(explanation.value?.title).toBe('相机权限使用说明')
    return answer
  })
  expect(await authorizeUtils.showAuthTipModal(camera)).toBe(expected)
  expect(explanation.value).toBeUndefined()
})

test('a failure of the system and a refusal stop the caller at the first permission', async () => {
  asked.mockRejectedValueOnce({ code: 5, message: 'busy' })
  expect(await authorizeUtils.showAuthTipModal(camera)).toEqual({ code: 5, message: 'busy' })
  asked.mockRejectedValueOnce({ code: 5, message: 'busy' })
  // The answer is a record here, neither true nor 1, so the loop stops at the camera. No dialog
  // opens either, since only -1 leads to the settings question.
  expect(await askPermissions(camera, write)).toBe(false)
  expect([explanation.value, modals.length]).toEqual([undefined, 0])

  asked.mockResolvedValueOnce({ ...none, deniedAlways: [camera] })
  const answer = askPermissions(camera, write)
  // The call stays pending until the dialog is answered, so the test waits for the dialog to
  // appear and must answer it before awaiting the result.
  await vi.waitFor(() => expect(modals[0]?.content).toBe('获取相机权限失败，请手动打开授权'))
  modals[0]!.answer(false)
  expect(await answer).toBe(false)
})

test('what is held, and an iPhone, need no question', async () => {
  expect(await authorizeUtils.showAuthTipModal(write)).toBe(true)
  // The platform is switched after the first check, so that one passes because the permission is
  // held and the next two because of iOS.
  shell.platform = 'ios'
  expect(await authorizeUtils.showAuthTipModal(camera)).toBe(true)
  expect(await authorizeUtils.showManualAuth(camera)).toBe(true)
  expect(asked).not.toHaveBeenCalled()
})
