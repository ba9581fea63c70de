/*
 * Drives the action buttons of single records and of the page footer through their confirm
 * questions, and checks what was sent and which buttons stay blocked. It is one long sequence, so
 * each step needs the record states left by the step before.
 */
import { expect, test } from '../app'

test('one action of a record runs at a time, and no other record waits for it', async ({ app, page }) => {
  await app.open('/pages/examples?name=actions')
  const row = (index: number) => app.screen.locator('.row').nth(index)
  const button = (index: number, name: string) => row(index).getByRole('button', { name, exact: true })

  await button(0, '审核通过').click()
  await app.answer('取消')
  await app.sees('已发送 无')
  await button(0, '审核通过').click()
  await app.answer('确定')
  // Record 0 is still busy here, and record 1 must be able to start before it ends.
  await expect(button(0, '拒绝')).toBeDisabled()
  await button(1, '审核通过').click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  await expect(button(0, '自动打款')).toBeDisabled()
  await expect(button(1, '自动打款')).toBeDisabled()

  await button(0, '打款').click()
  await expect(app.notice).toHaveText('请先查看')
  await button(0, '查看').click()
  await button(0, '打款').click()
  await expect(app.notice).toHaveText('已打款')
  await expect(row(0).getByRole('button')).toHaveText(['查看'])

  const footer = page.locator('.kx-footer')
  await footer.getByRole('button', { name: '拒绝' }).click()
  await app.answer('确定')
  await expect(app.notice).toHaveText('操作成功')
  // The log keeps the order of sending. The cancelled attempt added nothing to it, and the refusal
  // from the footer comes last, under 0.
  await app.sees('已发送 1待打款,2待打款,1已打款,0已拒绝')
})
