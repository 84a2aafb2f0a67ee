import { type Signal, signal } from '@preact/signals';

/**
 * A record of plain data whose members are signals: a screen that read a member while it was drawn is drawn again
 * when that member changes. Everything else uses the record as if it were an ordinary object.
 */
export function reactive<T extends object>(initial: T): T {
  const members = new Map<PropertyKey, Signal<unknown>>();
  const member = (target: T, key: PropertyKey) => {
    let found = members.get(key);
    if (!found) {
      found = signal(Reflect.get(target, key));
      members.set(key, found);
    }
    return found;
  };
  return new Proxy(initial, {
    get: (target, key) => member(target, key).value,
    set: (target, key, value) => {
      // The same data once more is no news: nothing is drawn anew for it.
      if (JSON.stringify(value) === JSON.stringify(Reflect.get(target, key))) return true;
      member(target, key).value = value;
      return Reflect.set(target, key, value);
    },
  });
}
