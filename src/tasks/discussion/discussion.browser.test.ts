/*
 * Plays one student's part in a discussion: writing, sending, editing and coming back to a text
 * that was left. Two discussions are used, one that the student has yet to answer and one with a
 * reply to edit. Changes from another device are made on the server while the dialog is open, and
 * the server's own list of replies shows what was really kept.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { makePicture } from '../../../tests/setup/makePicture'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { hasUnsavedText } from '@/service/network/networkReload'
import { useTaskDialog } from '../useTaskDialog'

/**
 * The student has no reply here at first, so the field starts empty and the others' replies are
 * held back.
 */
const ROSTER = { id: 122203, postId: 1, taskType: 'post', name: '点名册该用顺序表还是单链表？' } as const
const STACKS = { id: 123103, postId: 2, taskType: 'post', name: '你身边的“后进先出”' } as const
const WORDS = '我选顺序表，因为上课时按学号找人是每天都要做的事。'

const { openTaskDialog, closeTaskDialog } = useTaskDialog()
afterEach(closeTaskDialog)
const dialog = page.getByRole('dialog')
/**
 * A pattern is needed where the label holds more than the fixed words, as with 更多回复.
 */
const getButton = (name: string | RegExp) => dialog.getByRole('button', { name, exact: true })
const field = dialog.getByRole('textbox', { name: '讨论内容' })
/**
 * Reads the server's records and not the page, so a reply that was stored twice can't go
 * unnoticed.
 */
const listOwnReplies = () =>
  onServer(({ db }) => db.replies.filter(({ postId, userId }) => postId === 1 && userId === 5))

test('an answer with a picture belongs to its own discussion, and opens the others’', async () => {
  await openScreen('/reader/12/read/1222', { as: 'lin' })
  // Another discussion is opened first, so that anything left over from it would show in the next
  // one.
  openTaskDialog(STACKS)
  await expect.element(dialog.getByText('叠在一起的塑料椅子')).toBeVisible()
  closeTaskDialog()
  openTaskDialog(ROSTER)
  await expect.element(field).toHaveValue('')
  await expect.element(dialog.getByText('更多回复')).not.toBeInTheDocument()

  // This has 3 characters where 20 are needed; WORDS has 25 with its punctuation.
  await field.fill('太短了')
  await getButton('提交').click()
  await expect.element(dialog.getByText('讨论内容不得少于20个字符')).toBeVisible()
  await field.fill(WORDS)
  const picture = makePicture('点名册.png')
  await userEvent.upload(dialog.getByLabelText('上传图片'), picture)
  await expect.element(getButton('提交')).toBeEnabled()
  await getButton('提交').click()
  await expect.element(getButton('编辑')).toBeVisible()
  // 删除 is in the page already, but what counts is what a tap 20 px inside its corner would hit.
  // Right after sending that must not be a button, or a double tap on 提交 could reach 删除.
  const { x, y } = getButton('删除').element().getBoundingClientRect()
  expect(document.elementFromPoint(x + 20, y + 20)!.closest('button')).toBeNull() // for the second of two taps
  await expect.element(dialog.getByText(WORDS)).toBeVisible()
  await expect.element(getButton('查看图片1')).toBeVisible()
  await getButton(/更多回复/).click()
  await expect.element(dialog.getByText('我选顺序表。点名册按学号排好')).toBeVisible()
  // toMatchObject compares the lengths of arrays too: there must be one reply with one file,
  // whatever that file's fields are.
  expect(await listOwnReplies()).toMatchObject([{ body: WORDS, isPrimary: true, files: [{}] }])
})

test('what was typed is there again after closing, and is never sent twice', async () => {
  await openScreen('/reader/12/read/1222', { as: 'lin' })
  openTaskDialog(ROSTER)
  await field.fill(WORDS)
  await getButton('关闭').click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(Object.values(localStorage).join()).toContain(WORDS) // a phone may end the page
  expect(hasUnsavedText()).toBe(false) // so nobody has to be asked, either
  openTaskDialog(ROSTER)
  await expect.element(field).toHaveValue(WORDS)

  // The first sending fails, and the text is changed before the second. The second must store the
  // newer text and leave no other reply beside it.
  await onServer(server => server.fail('/reply/create', 0))
  await getButton('提交').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await field.fill(`${WORDS}补充一句。`)
  await getButton('提交').click()
  await expect.element(getButton('编辑')).toBeVisible()
  expect(await listOwnReplies()).toMatchObject([{ body: `${WORDS}补充一句。` }])
})

test('a reply that another device has changed isn’t replaced without a question; one that it has deleted is written anew', async () => {
  await openScreen('/reader/12/read/1231', { as: 'lin' })
  openTaskDialog(STACKS)
  // Editing begins before the change elsewhere, so the form rests on a reply that is out of date
  // by the time it's sent.
  await getButton('编辑').click()
  await field.fill(WORDS)
  // With a body the student's reply is overwritten, without one it's deleted.
  const changeElsewhere = (body?: string) =>
    onServer(({ db }, body) => {
      const index = db.replies.findIndex(({ postId, userId }) => postId === 2 && userId === 5)
      if (body) db.replies[index]!.body = body
      else db.replies.splice(index, 1)
    }, body)
  await changeElsewhere('食堂的盘子')
  await getButton('提交').click()
  await expect.element(page.getByText('这条回复已在别处修改，继续提交会替换它。')).toBeVisible()
  // The question comes up over the dialog and stands last in the document, so last() picks its 取消
  // and not one of the form. The typed text stays for the next attempt.
  await page.getByRole('button', { name: '取消' }).last().click()
  // With the reply gone there is nothing left to replace, so 提交 goes through without a question.
  await changeElsewhere()
  await getButton('提交').click()
  await expect.element(dialog.getByText(WORDS)).toBeVisible()
})

test('whoever has answered on another device meanwhile is asked, too, and keeps one answer', async () => {
  await openScreen('/reader/12/read/1222', { as: 'lin' })
  openTaskDialog(ROSTER)
  await field.fill(WORDS)
  // The form was opened when there was no reply yet, so it would send a first answer although one
  // exists by now.
  await onServer(server => {
    const reply = { postId: 1, roomId: 201, body: '平板上写的', images: [], isPrimary: true }
    return server.callAs('lin', 'POST', '/reply/create', reply)
  })
  await getButton('提交').click()
  await expect.element(page.getByText('您已在别处回复，继续提交会替换它。')).toBeVisible()
  await page.getByRole('button', { name: '继续提交' }).click()
  await expect.element(getButton('编辑')).toBeVisible()
  // A single entry may remain: WORDS has taken the place of the other device's text and hasn't
  // been added to it.
  expect(await listOwnReplies()).toMatchObject([{ body: WORDS }])
})
