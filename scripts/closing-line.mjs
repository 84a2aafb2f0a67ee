/** Closes a test run with a line that machines can read, whatever else the runner prints. */
export default class ClosingLine {
  /** @param {ReadonlyArray<import('vitest/node').TestModule>} modules */
  onTestRunEnd(modules) {
    const states = modules.flatMap(module =>
      [...module.children.allTests()].map(test => test.result().state),
    );
    /** @param {string} state */
    const count = state => states.filter(other => other === state).length;
    console.log(`${count('passed')} passed, ${count('failed')} failed`);
  }
}
