import { Component, type ComponentChildren } from 'preact';
import { reportFailure } from '../data/failures';

/**
 * Keeps the page alive when something on it can't be drawn: that piece stays as it was, or is left out, and everything
 * else works on, with what was typed there. To be drawn once, so that its children never come anew from outside.
 */
export class Boundary extends Component<{ children: ComponentChildren }> {
  /** What fails with each letter that is typed is told once. */
  private readonly told = new Set<string>();

  override componentDidCatch(error: unknown): void {
    if (!this.told.has(String(error))) void reportFailure(error);
    this.told.add(String(error));
    // Tells Preact that the error was taken care of. The children are the same as before, so none is drawn for it.
    this.setState({});
  }

  override render() {
    return this.props.children;
  }
}
