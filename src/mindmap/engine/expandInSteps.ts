import type MindMap from 'simple-mind-map'
import { walkNodes } from '../document/mindMapDocument'

/** So many topics are drawn at once. */
const STEP = 400

/** "展开所有" opens a large map little by little, so that the window answers meanwhile. */
export function expandInSteps(engine: MindMap) {
  const { command, renderer } = engine
  let stop = () => {}

  function expandAll() {
    stop()
    const closed = [...walkNodes(renderer.renderTree ?? {})].filter(({ data }) => !data.expand)
    const open = (nodes: typeof closed, expand: boolean) =>
      nodes.forEach(({ data }) => (data.expand = expand))
    // noted as one step, which can be taken back at once
    open(closed, true)
    command.originAddHistory()
    open(closed, false)
    command.pause()
    let isStopped = false
    stop = () => {
      if (!isStopped) command.recovery()
      isStopped = true
    }

    function openSome() {
      if (isStopped) return
      let [count, drawn] = [0, 0]
      while (count < closed.length && drawn < STEP) drawn += closed[count++]!.children?.length ?? 0
      open(closed.splice(0, count), true)
      if (closed.length) return engine.render(() => setTimeout(openSome))
      stop()
      engine.render()
      command.originAddHistory() // what was written meanwhile
    }
    openSome()
  }
  command.remove('EXPAND_ALL')
  command.add('EXPAND_ALL', expandAll)
  engine.on('afterExecCommand', (name: string) => {
    if (/^(UNEXPAND|BACK|FORWARD)/.test(name)) stop()
  })
  engine.on('beforeDestroy', () => stop())
}
