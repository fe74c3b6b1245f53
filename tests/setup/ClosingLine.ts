import type { Reporter, TestModule } from 'vitest/node'

/**
 * Closes a run with one plain line for CI: "N passed, N failed, N skipped". The line before names the tests that passed
 * only at the second try, if there are any: they hide a fault, or wait too briefly.
 */
export default class ClosingLine implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]) {
    const tests = modules.flatMap(({ children }) => [...children.allTests()])
    const states = tests.map(test => test.result().state)
    states.push(...modules.filter(module => module.errors().length > 0).map(() => 'failed' as const))
    const count = (state: string) => states.filter(one => one === state).length
    const retried = tests.filter(test => test.diagnostic()?.flaky)
    const names = retried.map(({ module, fullName }) => `${module.relativeModuleId} > ${fullName}`)
    console.log(names.length ? `\nSecond try: ${names.join('; ')}` : '')
    console.log(`${count('passed')} passed, ${count('failed')} failed, ${count('skipped')} skipped`)
  }
}
