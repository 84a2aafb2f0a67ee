import { showMessage } from './message-box';

let isTold = false;

function tellWhy(failure: unknown): void {
  if (isTold) return;
  isTold = true;
  const isFull = failure instanceof DOMException && failure.name === 'QuotaExceededError';
  void showMessage({
    text: isFull
      ? 'There is no storage left for this app. You can work on, but it may forget your sign-in and settings when you close it.'
      : 'Your browser is set to store nothing for this app. You can work on, but have to sign in again after you close it.',
  });
}

/**
 * What the browser keeps for the app, as texts under keys. It can have no room left, or be set to keep nothing at all:
 * what it doesn't take lasts until the app is closed, and the user learns once why.
 */
class TextStorage {
  private readonly notKept = new Map<string, string>();

  constructor(private readonly open: () => Storage) {
    // What another tab has stored or removed since is newer.
    window.addEventListener('storage', ({ key }) => {
      if (key === null) this.notKept.clear();
      else this.notKept.delete(key);
    });
  }

  /** Whether the browser keeps anything, and shares it between tabs. */
  get isAllowed(): boolean {
    return this.use(Boolean) ?? false;
  }

  getItem(key: string): string | null {
    return this.notKept.get(key) ?? this.use(storage => storage.getItem(key)) ?? null;
  }

  setItem(key: string, text: string): void {
    this.notKept.delete(key);
    try {
      this.open().setItem(key, text);
    } catch (failure) {
      this.notKept.set(key, text);
      tellWhy(failure);
    }
  }

  removeItem(key: string): void {
    this.notKept.delete(key);
    this.use(storage => storage.removeItem(key));
  }

  clear(): void {
    this.notKept.clear();
    this.use(storage => storage.clear());
  }

  /** Where nothing may be stored, nothing can be found or removed either. */
  private use<T>(action: (storage: Storage) => T): T | undefined {
    try {
      return action(this.open());
    } catch {
      return undefined;
    }
  }
}

/** Lasts, and is shared by the tabs of a browser. */
export const deviceStorage = new TextStorage(() => localStorage);
/** Lasts as long as the tab. */
export const tabStorage = new TextStorage(() => sessionStorage);
