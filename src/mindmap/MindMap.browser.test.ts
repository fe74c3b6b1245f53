/*
 * Drives the mind map of a book's notebook in a real browser. Most tests open the notebook screen
 * as one user, work by mouse, keys or touch, close the map, and then read what the server's
 * database holds. Nodes are found by the words they show, so most steps poll until the drawing has
 * caught up. A few tests leave out screen and server and put the engine alone on the page with
 * `showMap`. The map has to be open before a helper can reach its toolbar or nodes, and
 * `afterEach` closes whatever a test has left open.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { onServer } from '../../tests/setup/onServer'
import { lookAway } from '../../tests/setup/lookAway'
import { openScreen } from '../../tests/setup/openScreen'
import { findTopmost } from '@/service/nav/useBackToClose'
import { useUserStore } from '@/service/state/userStore'
import { createEmptyDocument, type MindMapNode } from './document/mindMapDocument'
import { makePictureText } from './document/pictureText'
import { createEngine } from './engine/createEngine'
import { useMindMapStore } from './mindMapStore'

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Takes the first node in page order that contains the words, so a short text may also match a
 * longer one. It gives undefined when there is none, which the tests use to wait for a node to
 * vanish.
 */
const findNode = (text: string) =>
  [...document.querySelectorAll('.smm-node')].find(node => node.textContent.includes(text))
/**
 * Looks the node up at the moment of the call. Where a node may come late, poll `findNode` first,
 * as the `!` checks nothing.
 */
const node = (text: string) => page.elementLocator(findNode(text)!)
/**
 * Also true before a map was ever opened, so it tells something about closing only after `openMap`
 * or a similar wait.
 */
const isClosed = () => !document.querySelector('.editContainer')
const press = (keys: string) => userEvent.keyboard(keys)
/**
 * Null as long as no node is being edited, hence the `?.` in the polls that wait for the field.
 */
const findField = () => document.querySelector('.smm-node-edit-wrap')
/** A new topic below the chosen one. Its field comes a moment after the key. */
async function writeBelow(text: string) {
  await press('{Tab}')
  // Waits for the default words of a new node at this depth. Keys pressed before the field is
  // there would go to the map instead.
  await expect.poll(() => findField()?.textContent).toBe('分支主题')
  await press(text)
}
/**
 * Leaves the field open, without Enter. A test that saves or closes right afterwards therefore
 * also checks that words still being typed are taken along.
 */
async function add(text: string) {
  await node('线性表').click()
  await writeBelow(text)
}

async function openMap(width = 1440) {
  const screen = await openScreen('/reader/12/notebook', { as: 'lin', width })
  await button('思维导图').click()
  // Any map that a test puts on the server needs a node with these words too, or this wait fails.
  // The first opening gets far more time than other polls.
  await expect.poll(() => findNode('栈与队列'), { timeout: 15_000 }).toBeTruthy()
  return screen
}
/** Notices and lists have such buttons, too. */
const toolbarButton = (name: string) =>
  page.elementLocator(document.querySelector('.map-toolbar')!).getByRole('button', { name })
const closeMap = () => toolbarButton('关闭').click()
/** Edits that nobody has saved would wait for the next test. */
afterEach(async () => {
  // Without a map there is no toolbar, and `closeMap` would have nothing to search in.
  if (isClosed()) return
  await closeMap()
  await expect.poll(isClosed).toBe(true)
})
/**
 * An empty string stands for "no map stored", so tests can tell a missing record from one with
 * other content.
 */
const readStored = () =>
  onServer(({ db }) => db.mindMaps.find(map => map.userId === 5 && map.bookId === 12)?.raw ?? '')

test('what is written on the map is stored, however quickly it is closed, and is there for the next visit', async () => {
  const { app } = await openMap()
  await node('线性表').click()
  await button('图标').click() // the keys stay with the map
  await writeBelow('链表口诀')
  // No Enter and no pause before this: the words are still in the field when the map is told to
  // close.
  await closeMap()
  await expect.element(page.getByText('已保存')).toBeVisible()
  await expect.poll(isClosed).toBe(true)
  expect(await readStored()).toContain('链表口诀')
  // Takes the first screen away, so that the second visit has to build its map from what was
  // stored.
  app.unmount()

  await openMap()
  await node('链表口诀').click()
  await press('{Delete}')
  await expect.poll(() => findNode('链表口诀')).toBeUndefined()
  // The button is enabled once the deletion can be undone. Control+Z pressed earlier might find
  // nothing to take back.
  await expect.element(button('回退')).toBeEnabled()
  await press('{Control>}z{/Control}')
  await expect.poll(() => findNode('链表口诀')).toBeTruthy()
})

test('who comes back to an open map goes on with what another device has saved since', async () => {
  await openMap()
  await add('先在电脑上')
  await button('保存').click()
  await expect.element(page.getByText('已保存')).toBeVisible()
  // Changes the stored text directly, past the open page. `replace` does nothing when `from` isn't
  // stored, so the map must have been saved with those words first.
  const goOnElsewhere = (from: string, to: string) =>
    onServer(
      ({ db }, words) => {
        const map = db.mindMaps.find(({ userId, bookId }) => userId === 5 && bookId === 12)!
        map.raw = map.raw.replace(words.from, words.to)
      },
      { from, to },
    )
  await lookAway(61, () => goOnElsewhere('先在电脑上', '又在手机上'))
  // Nothing was unsaved here, so the newer map replaces the drawn one without a question.
  await expect.poll(() => findNode('又在手机上')).toBeTruthy()

  // This time there is an edit of one's own. The drawn map must stay as it is, and the choice
  // between the two comes at closing.
  await add('没有保存')
  await lookAway(61, () => goOnElsewhere('又在手机上', '再在平板上'))
  await closeMap()
  await expect.element(page.getByText('保留哪一份思维导图？')).toBeVisible()
  expect(findNode('没有保存')).toBeTruthy()
  await button('确认').click()
  await expect.poll(isClosed).toBe(true)
})

test('tags that somebody writes are words: they stay, and nobody is asked about another map for them', async () => {
  const { app } = await openMap()
  // Notices of earlier saves may still be on the page, so the last one is looked at.
  const save = async () => {
    await button('保存').click()
    await expect.element(page.getByText('已保存').last()).toBeVisible()
  }
  await add('用<b>加粗</b>')
  await save()
  // A second edit after a save is what matters: if the tagged words came back changed, the stored
  // map would look like somebody else's and closing would stop at a question.
  await add('第二个')
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  expect(await readStored()).toContain('第二个')
  app.unmount()

  await openMap()
  // Read as markup, the tags would be gone from the node's text and only 用加粗 would be left. The
  // "b>" proves that they are shown as words.
  expect(findNode('b>加粗')).toBeTruthy()
})

test('a turned tablet, which has another notebook below the map, doesn’t replace what another device has saved', async () => {
  await openMap()
  await add('先在电脑上')
  await button('保存').click()
  await expect.element(page.getByText('已保存')).toBeVisible()
  await onServer(({ db }) => {
    const map = db.mindMaps.find(({ userId, bookId }) => userId === 5 && bookId === 12)!
    map.raw = map.raw.replace('先在电脑上', '又在手机上')
  })
  // Stands for the second notebook: the store now has the newer map, while the engine still draws
  // the older one. The next edit is thus based on the older one, and closing has to ask.
  await useMindMapStore().fetchMindMapDetails('12')
  await add('没有保存')
  await closeMap()
  await expect.element(page.getByText('保留哪一份思维导图？')).toBeVisible()
  await button('确认').click()
  await expect.poll(isClosed).toBe(true)
})

test('a refused save keeps the map open once; then the edits wait for the next visit', async () => {
  await openMap()
  await add('没有网络')
  await onServer(server => server.fail('/mindmap/createoredit', 0))
  await closeMap()
  await expect.element(page.getByText('还没有保存，思维导图没有关闭，请再试一次')).toBeVisible()
  expect(isClosed()).toBe(false)
  // The second attempt fails as well, and the stored maps are removed. What shows up after
  // reopening can then only come from the edits kept in the browser.
  await onServer(server => {
    server.db.mindMaps = []
    server.fail('/mindmap/createoredit')
  })
  await closeMap()
  // Closes although this save failed too: a refusal holds the map back once, not forever.
  await expect.poll(isClosed).toBe(true)

  await button('思维导图').click()
  await expect.poll(() => findNode('没有网络')).toBeTruthy()
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  // The kept edits aren't just shown again; closing the reopened map sends them at last.
  expect(await readStored()).toContain('没有网络')
})

test('who has signed out elsewhere is asked to sign in, not which map to keep; nobody waits who has changed nothing', async () => {
  await openMap()
  await add('第一版')
  await button('保存').click()
  await expect.element(page.getByText('已保存')).toBeVisible()
  await onServer(server => server.fail('/mindmap/createoredit', 401)) // nothing is to be sent yet
  await closeMap()
  // Nothing has changed since the save, so the prepared 401 can't hold the map open.
  await expect.poll(isClosed).toBe(true)

  await button('思维导图').click()
  await expect.poll(() => findNode('第一版')).toBeTruthy()
  await add('第二版')
  await onServer(server => void (server.db.sessions = {}))
  await button('保存').click()
  await expect.element(page.getByRole('dialog', { name: '登录' })).toBeVisible()
  // Read at once, without polling: the sign-in dialog is there by now, and a question about two
  // maps would be wrong beside it.
  expect(page.getByText('保留哪一份思维导图？').elements()).toEqual([])
  await onServer(server => server.signIn('lin'))
  // Signing in on the server alone isn't enough; the page's own user store has to learn of it
  // before the map is closed again.
  await useUserStore().fetchUserInfo()
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  expect(await readStored()).toContain('第二版')
})

test('a map that fails to come is neither drawn anew nor overwritten', async () => {
  // Prepared twice, before the screen opens. By the last opening in this test both are used up,
  // and the map is drawn as usual.
  await onServer(server => server.fail('/mindmap/details'))
  await onServer(server => server.fail('/mindmap/details'))
  await openScreen('/reader/12/notebook', { as: 'lin', width: 1440 })
  await button('思维导图').click()
  await expect.element(button('重新加载')).toBeVisible()
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  // Closing after a failed load must not send an empty map, which would take the place of a stored
  // one.
  expect(await readStored()).toBe('')
  await button('思维导图').click()
  await expect.poll(() => findNode('栈与队列')).toBeTruthy()
})

test('a ticked note stands below its heading in its colour; deleting its node frees the box', async () => {
  await openScreen('/reader/12/notebook', { as: 'lin', width: 1440 })
  const box = () => page.getByRole('article').filter({ hasText: '写链表插入' }).getByRole('checkbox')
  await box().click()
  await expect.element(page.getByText('笔记已添加到思维导图')).toBeVisible()
  await expect.element(box()).toHaveAttribute('aria-disabled', 'true')
  // Ticking the box must not open the note it belongs to.
  expect(document.querySelector('.note-single.open')).toBeNull()

  await button('思维导图').click()
  // This test doesn't go through `openMap`, so the long wait for the first opening is needed here.
  await expect.poll(() => findNode('写链表插入'), { timeout: 15_000 }).toBeTruthy()
  await page.getByLabelText('缩放比例').fill('30') // all of the map is on the screen
  await press('{Enter}')
  await node('写链表插入').click()
  await press('{Delete}')
  await expect.poll(() => findNode('写链表插入')).toBeUndefined()
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  // The box is tied to the node: disabled while the note is on the map, free once the deletion is
  // stored.
  await expect.element(box()).not.toHaveAttribute('aria-disabled', 'true')
})

test('the root can’t take all other nodes along without a question', async () => {
  await openMap()
  await node('数据结构与算法基础').click()
  await press('{Delete}')
  // Delete on the root brings up a dialog instead of acting. After cancelling, the children are
  // still there and the root is still the one chosen node.
  await button('取消').click()
  expect(findNode('栈与队列')).toBeTruthy()
  expect(useMindMapStore().activeNodes).toHaveLength(1)
})

test('a finger that rests on a node deletes that one, not the one chosen before', async () => {
  await openMap()
  await node('第二章').click()
  const target = findNode('第三章')!.querySelector('text')!
  const { left: clientX, top: clientY } = target.getBoundingClientRect()
  // The touch lies at the top left corner of the node's words. No touchend follows, so for the
  // page the finger stays down until the menu appears.
  const touches = [new Touch({ identifier: 1, target, clientX, clientY })]
  target.dispatchEvent(new TouchEvent('touchstart', { touches, bubbles: true }))
  await page.getByRole('menuitem', { name: /^删除节点/ }).click()
  await expect.poll(() => findNode('第三章')).toBeUndefined()
  // The node chosen by the earlier click must survive; the menu belongs to the node under the
  // finger.
  expect(findNode('第二章')).toBeTruthy()
})

test('every line that is drawn between nodes shows where it would end', async () => {
  await openMap()
  // Gives the text of all marked nodes. The poll below expects exactly one entry, so the node
  // where the line starts must not be marked beside the target.
  const findMarked = () => [...document.querySelectorAll('.smm-node.active')].map(one => one.textContent)
  // Two rounds in the same map, because the second line has to mark its end just as the first did.
  for (const [from, to] of [
    ['线性表', '二叉树的遍历'],
    ['栈与队列', '单链表'],
  ] as const) {
    await node(from).click()
    await toolbarButton('关联线').click()
    await node(to).hover()
    await expect.poll(findMarked).toEqual([expect.stringContaining(to)])
    await node(to).click()
  }
})

test('a copied node can be pasted where the page may not read the clipboard', async () => {
  await openMap()
  // Counts the original as well: one paste makes two, the next makes three.
  const findCopies = () =>
    [...document.querySelectorAll('.smm-node')].filter(one => one.textContent.includes('随机存取'))
  const zoom = page.getByLabelText('缩放比例') // used before, it isn't meant any more
  await zoom.fill('70')
  await press('{Enter}')
  await node('随机存取').click()
  await press('{Control>}cv{/Control}')
  await expect.poll(findCopies).toHaveLength(2)
  // The focus now sits on a toolbar button, outside the map. Control+V still has to reach the
  // chosen node.
  toolbarButton('保存').element().focus()
  await press('{Control>}v{/Control}')
  await expect.poll(findCopies).toHaveLength(3)
  // The zoom field was the last one typed into. An unchanged 70 shows that none of the keys landed
  // there.
  await expect.element(zoom).toHaveValue('70')
})

test('nothing that is pasted can run', async () => {
  await openMap()
  const run = vi.fn()
  // The pasted markup calls this by its global name, so any handler that runs is counted.
  vi.stubGlobal('runPasted', run)
  // Has the shape of nodes copied from a map. `data` adds to the single node, for instance the
  // flag that makes its text count as markup.
  const hostile = (data: object) =>
    JSON.stringify({
      simpleMindMap: true,
      data: [{ data: { text: '甲<img src=x onerror=runPasted()>', ...data } }],
    })

  await node('线性表').dblClick()
  const field = document.querySelector('.smm-node-edit-wrap')!
  const clipboardData = new DataTransfer()
  clipboardData.setData('text', hostile({ richText: true }))
  // A paste into the open field has to yield the words of the node, neither its JSON nor a live
  // picture.
  field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  expect(field.textContent).toContain('甲')
  expect(field.textContent).not.toContain('simpleMindMap')
  await press('{Enter}')

  // what can't be cleaned isn't taken
  const generalization = [{ richText: true, text: '<img src=x onerror=runPasted()>' }, null]
  // Replaces the clipboard's answer, so the result doesn't depend on whether the browser grants
  // access.
  const paste = async (text: string) => {
    const copied = new ClipboardItem({ 'text/plain': new Blob([text], { type: 'text/plain' }) })
    vi.spyOn(navigator.clipboard, 'read').mockResolvedValue([copied])
    await node('随机存取').click()
    await press('{Control>}v{/Control}')
  }
  await paste(hostile({ generalization }))
  await expect.element(page.getByText('不能读取剪贴板')).toBeVisible()
  await paste(hostile({})) // without markup, tags are words
  await expect.poll(() => findNode('甲<img src=x onerror=runPasted()>')).toBeTruthy()
  // Comes last, after the final node is drawn, so that it covers all three ways of pasting.
  expect(run).not.toHaveBeenCalled()
})

test('an XMind file has the words as they were written, with icons, lines and pictures; one is told what it lacks', async () => {
  const run = vi.fn()
  vi.stubGlobal('runExported', run)
  await onServer(({ db }) => {
    // This node has no `richText`, so its angle brackets are plain words and must reach the file
    // unchanged.
    const text = '栈与队列 <stdio.h> 与 vector<int> <video src=x onerror=runExported()>'
    const child = {
      data: {
        uid: 'one',
        text,
        note: 'vector<int>\n1 & 2',
        icon: ['priority_1', 'progress_4', 'sign_1'],
        generalization: [{ text }],
        associativeLineTargets: ['other', 'gone'],
        associativeLineText: { other: '相反' },
      },
    }
    const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='
    const note = {
      uid: 'other',
      text: `<div><img src="${picture}" id="imageBase64"></div><div><span>笔记</span></div>`,
      richText: true,
      imageSize: { width: 50, height: 50 },
    }
    const raw = JSON.stringify({ root: { data: { text: '书' }, children: [child, { data: note }] } })
    // The map is stored as a JSON string, so the test hands it over in that form. The first child
    // bears the words that `openMap` waits for.
    db.mindMaps.push({ id: 90, userId: 5, bookId: 12, raw, noteIds: '[]' })
  })
  await openMap()
  // Only listens: the export hands its finished file to this function, and the test reads the Blob
  // from the last call.
  const store = vi.spyOn(URL, 'createObjectURL')
  await button('导出').click()
  await page.getByRole('radio', { name: 'XMind' }).click()
  await button('确 定').click()
  await expect.element(page.getByText('有些图标没能写进 XMind 文件')).toBeVisible()
  const file = await (store.mock.lastCall![0] as Blob).text() // isn't compressed
  // Twice, once for the node and once for its summary in `generalization`, which has the same
  // text.
  expect(file.match(/"title":"栈与队列 <stdio.h> 与 vector<int> <video/g)).toHaveLength(2)
  expect(file).toContain('"realHTML":{"content":"vector&lt;int><br>1 &amp; 2"}')
  // Three icons went in and two come out; `sign_1` has no marker here and is the reason for the
  // notice above.
  expect(file).toContain('"markers":[{"markerId":"priority-1"},{"markerId":"task-half"}]')
  // One line only: the target `gone` belongs to no node and is left out.
  expect(file).toContain(
    '"relationships":[{"id":"one other","end1Id":"one","end2Id":"other","title":"相反"}]',
  )
  expect(file).toContain('"image":{"src":"xap:resources/image_0.gif","width":50,"height":50},"id":"other"')
  expect(run).not.toHaveBeenCalled()
})

test('a map becomes a picture as long as one could read it', async () => {
  await openMap()
  const store = vi.spyOn(URL, 'createObjectURL')
  const exportPicture = async () => {
    await button('导出').click()
    await page.getByRole('radio', { name: '图片' }).click()
    await button('确 定').click()
  }
  await exportPicture()
  await expect.poll(() => store.mock.lastCall?.[0]).toMatchObject({ type: 'image/png' })
  const draw = vi.spyOn(SVGElement.prototype, 'getBoundingClientRect')
  // From here on every SVG element claims to be 200,000 pixels high, which makes the export refuse
  // instead of giving an unreadable picture.
  draw.mockReturnValue(new DOMRect(0, 0, 442, 200_000))
  onTestFinished(() => draw.mockRestore())
  await exportPicture()
  await expect.element(page.getByText('导图太大，导出的图片会看不清')).toBeVisible()
  // The dialog outlasts the refusal. It is closed here, before `afterEach` goes for the toolbar.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /取 ?消|关闭/ })
    .last()
    .click()
})

test('on a phone, what one works on stays in sight, and a tool that is on shows', async () => {
  await openMap(390)
  await node('数据结构与算法基础').click()
  const findBottom = () => findNode('数据结构与算法基础')!.getBoundingClientRect().bottom
  await button('大纲').click()
  await expect.element(page.getByText('学完本章，应当能够').first()).toBeVisible()
  const findPanelTop = () => document.querySelector('.map-sidebar')!.getBoundingClientRect().top
  // Above zero means that the panel begins below the chosen node, so the node isn't covered.
  await expect.poll(() => findPanelTop() - findBottom()).toBeGreaterThan(0)
  findTopmost()!.querySelector<HTMLElement>('[aria-label="关闭"]')!.click() // as a press on Back does
  await expect.poll(() => document.querySelector('.map-sidebar')).toBeNull()
  // Going back takes away the topmost layer only: the panel closes and the map stays.
  expect(isClosed()).toBe(false)

  await press('{Tab}')
  // A child of the root starts with other words than the deeper nodes, which is why `writeBelow`
  // doesn't fit here.
  await expect.poll(() => findField()?.textContent).toBe('二级节点')
  const findFieldBottom = () => findField()!.getBoundingClientRect().bottom
  const { top } = document.querySelector('.sidebar-trigger')!.getBoundingClientRect()
  await expect.poll(findFieldBottom).toBeLessThan(top)
  await press('{Enter}')

  await toolbarButton('更多').click()
  await button('格式刷').click()
  // On a phone the tool lies behind 更多. While it is on it takes a place in the toolbar, and a
  // second press turns it off and brings 更多 back.
  await expect.poll(() => document.querySelector('.map-toolbar')!.textContent).toContain('格式刷')
  await toolbarButton('格式刷').click()
  await expect.poll(() => document.querySelector('.map-toolbar')!.textContent).toContain('更多')
})

/**
 * Puts an engine with the given chapters over the whole window. The clean-up is registered before
 * the wait, so it also runs when the drawing never comes.
 */
async function showMap(children: MindMapNode[]) {
  const host = document.createElement('div')
  host.style.cssText = 'position: fixed; inset: 0'
  document.body.append(host)
  const root = { data: { text: '书' }, children }
  const settings = { useLeftKeySelectionRightKeyDrag: false, isShowScrollbar: false, holdBack: () => false }
  const engine = createEngine(host, { ...createEmptyDocument(), root }, settings)
  onTestFinished(() => {
    engine.destroy()
    host.remove()
  })
  await expect.poll(() => findNode('书')).toBeTruthy()
  // Records the starting map in the history, so that BACK has a state to return to.
  engine.command.originAddHistory()
  return engine
}

test('a new node can be taken back, however late it was drawn', async () => {
  const engine = await showMap([])
  engine.execCommand('INSERT_CHILD_NODE', true, [engine.renderer.root])
  // The history now holds the bare root, then the root with 二级节点; the edit below adds a third
  // state with 甲. Each BACK goes one state down.
  engine.command.originAddHistory() // the node isn't drawn yet
  const { textEdit } = engine.renderer
  await expect.poll(() => textEdit.isShowTextEdit()).toBe(true)
  await press('甲{Enter}')
  engine.command.originAddHistory()
  engine.execCommand('BACK')
  await expect.poll(() => findNode('二级节点')).toBeTruthy()
  // Drawing the node again must not open its field again, as it did when the node was new.
  expect(textEdit.isShowTextEdit()).toBe(false)
  engine.execCommand('BACK')
  await expect.poll(() => findNode('二级节点')).toBeUndefined()
})

test('notes can be read in every theme; a colour that the reader has chosen stays', async () => {
  const [yellow, blue] = ['#f1e4ca', '#0253a41f']
  const [black, white, chosen] = ['rgb(26, 26, 26)', 'rgb(255, 255, 255)', 'rgb(244, 78, 59)']
  const ofTheme = 'rgb(86, 86, 86)'
  const html = (words: string) => makePictureText([], words)
  // The first three are drawn as SVG text, the last three as HTML. On the dark theme the opaque
  // yellow keeps black words, while the blue, with an alpha of 1f (about 12 %), lets the dark
  // ground through and needs white.
  const cases = [
    { data: { text: '黄', fillColor: yellow }, light: ofTheme, dark: black },
    { data: { text: '蓝', fillColor: blue }, light: ofTheme, dark: white },
    { data: { text: '选', fillColor: yellow, color: chosen }, light: chosen, dark: chosen },
    { data: { text: await html('图'), richText: true }, light: black, dark: white },
    { data: { text: await html('亮'), richText: true, fillColor: yellow }, light: black, dark: black },
    { data: { text: await html('彩'), richText: true, color: chosen }, light: chosen, dark: chosen },
  ]
  const engine = await showMap(cases.map(({ data }) => ({ data })))
  const readColors = () =>
    [...'黄蓝选图亮彩'].map(name => {
      const words = findNode(name)!.querySelector('text, span')!
      // SVG text takes its colour from `fill`, HTML from `color`.
      return getComputedStyle(words)[words instanceof SVGElement ? 'fill' : 'color']
    })
  expect(readColors()).toEqual(cases.map(({ light }) => light))
  engine.setTheme('dark4')
  await expect.poll(readColors).toEqual(cases.map(({ dark }) => dark))
  engine.setThemeConfig({ backgroundColor: 'transparent' })
  engine.setTheme('default')
  await expect.poll(readColors).toEqual(cases.map(({ light }) => light))
})

test('a large map opens little by little, and is folded again at once', async () => {
  const topics = (count: number): MindMapNode[] =>
    Array.from({ length: count }, (_, n) => ({ data: { text: `第${n}条`, expand: false }, children: [] }))
  const engine = await showMap(topics(3).map(chapter => ({ ...chapter, children: topics(300) })))
  // Counts the children drawn below each chapter: 300 when it is open, 0 when folded.
  const countOpen = () => engine.renderer.root!.children.map(({ children }) => children.length)
  engine.execCommand('EXPAND_ALL')
  await expect.poll(countOpen).toEqual([300, 300, 300])
  engine.execCommand('BACK')
  await expect.poll(countOpen).toEqual([0, 0, 0])
  engine.execCommand('EXPAND_ALL')
  engine.execCommand('BACK')
  // A poll would be content with the zeros of the first moment. Waiting and then reading once also
  // catches nodes that a cancelled opening adds late.
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(countOpen()).toEqual([0, 0, 0])
})

test('on a large map, too, what one works on comes into sight; the mini map comes to rest', async () => {
  await onServer(({ db }) => {
    const topics = Array.from({ length: 320 }, (_, n) => ({ data: { text: `第${n}条` } }))
    const chapters = [{ data: { text: '栈与队列' } }, { data: { text: '线性表' }, children: topics }]
    const raw = JSON.stringify({ root: { data: { text: '书' }, children: chapters } })
    db.mindMaps.push({ id: 90, userId: 5, bookId: 12, raw, noteIds: '[]' })
  })
  await openMap(1000)
  // A missing element counts as a box of zeros and so is never in sight.
  const isInSight = (element?: Element | null) => {
    const { top = 0, left = 0, bottom = 0, right = 0 } = element?.getBoundingClientRect() ?? {}
    return top > 0 && left > 0 && bottom < innerHeight && right < innerWidth
  }
  await page.getByLabelText('缩放比例').fill('50')
  await press('{Enter}')
  await expect.poll(() => isInSight(findNode('线性表'))).toBe(true)
  await add('尾声')
  expect(isInSight(findField())).toBe(true)
  await press('{Enter}')
  await expect.poll(() => isInSight(findNode('尾声'))).toBe(true)

  const draw = vi.spyOn(FileReader.prototype, 'readAsDataURL')
  await button('开启小地图').click()
  await expect.poll(() => document.querySelector('.mini-map img')).toBeTruthy()
  // the map may still have been on its way there
  const countLater = async () => {
    // Each round starts from zero and counts the pictures read within 1.2 seconds. The poll ends
    // with a round that had none.
    draw.mockClear()
    await new Promise(resolve => setTimeout(resolve, 1200))
    return draw.mock.calls.length
  }
  await expect.poll(countLater).toBe(0)
  await button('关闭小地图').click()

  await press('{Control>}{Enter}{/Control}') // back to the root
  // Makes sure that the node is really out of sight; otherwise the next step would prove nothing.
  await expect.poll(() => isInSight(findNode('尾声'))).toBe(false)
  await button('节点样式').click()
  await expect.poll(() => isInSight(findNode('尾声'))).toBe(true)
})

test('folded chapters are stored; a map that was only opened is not', async () => {
  await openMap()
  await page.elementLocator(document.querySelector('.mindMapContainer svg')!).click({
    button: 'right',
    position: { x: 20, y: 400 },
  })
  await page.getByRole('menuitem', { name: '收起所有' }).click()
  await expect.poll(() => findNode('单链表')).toBeUndefined()
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  expect(await readStored()).toContain('"expand":false')

  await button('思维导图').click()
  await expect.poll(() => findNode('栈与队列')).toBeTruthy()
  // With the record gone, any save at closing would create a new one and be seen.
  await onServer(({ db }) => void (db.mindMaps = []))
  await closeMap()
  await expect.poll(isClosed).toBe(true)
  expect(await readStored()).toBe('')
})

test('what is typed beside the map goes neither with a tap nor with the page', async () => {
  await openMap()
  // Acts as if the page were left, then joins all that lies in `localStorage`, so the test needn't
  // know the key.
  const readKept = () => {
    dispatchEvent(new Event('pagehide'))
    return Object.values(localStorage).join()
  }
  await button('大纲').click()
  await page.getByRole('listitem').filter({ hasText: '绪论' }).dblClick()
  await page.getByRole('textbox', { name: '节点文字' }).fill('开篇')
  expect(readKept()).toContain('开篇')
  await node('线性表').click()
  await button('备注').click()
  const field = page.getByRole('textbox', { name: '备注' })
  await field.fill('先连后断')
  expect(readKept()).toContain('先连后断')
  // With changed words, Escape must not lose them: after 确 定 they are there again. The later
  // Escape finds nothing changed and closes the field by itself.
  await press('{Escape}')
  await button('确 定').click()
  await expect.element(field).not.toBeInTheDocument()
  await button('备注').click()
  await expect.element(field).toHaveValue('先连后断')
  await press('{Escape}')
  await expect.element(field).not.toBeInTheDocument()
})

test('lines keep their indents, and stand as far apart as the reader has chosen', async () => {
  await openMap()
  await node('线性表').dblClick()
  await press('{Shift>}{Enter}{/Shift}    第二行{Enter}')
  await expect.poll(() => findNode('第二行')).toBeTruthy()
  // Four spaces and three characters make 7. Had the indent been dropped, the line would have 3.
  expect([...findNode('第二行')!.querySelectorAll('text')].at(-1)!.getNumberOfChars()).toBe(7)
  await node('第二行').click()
  const { height } = findNode('第二行')!.getBoundingClientRect()
  await button('节点样式').click()
  await page.getByRole('combobox', { name: '行高' }).click()
  await page.getByRole('option', { name: '3', exact: true }).click()
  await expect.poll(() => findNode('第二行')!.getBoundingClientRect().height).toBeGreaterThan(height + 20)
})
