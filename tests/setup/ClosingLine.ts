import type { Reporter, TestModule } from 'vitest/node'

/** Closes a run with one plain line for CI: "N passed, N failed, N skipped". */
export default class ClosingLine implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]) {
    const states = modules.flatMap(({ children }) =>
      Array.from(children.allTests(), test => test.result().state),
    )
    states.push(...modules.filter(module => module.errors().length > 0).map(() => 'failed' as const))
    const count = (state: string) => states.filter(one => one === state).length
    console.log(`\n${count('passed')} passed, ${count('failed')} failed, ${count('skipped')} skipped`)
  }
}
