const priorities = { verbose: 0, info: 1, deprecate: 2, warn: 3, error: 4 } as const;
type Priority = keyof typeof priorities;

/** Lines below this priority are not written. */
const lowest = import.meta.env.DEV ? priorities.verbose : priorities.info;

/**
 * Diagnostic lines, by convention "Class::method" and what happened. They name steps and return codes, never
 * a reply, a name, a note or a secret: logs leave the phone in support mails.
 */
export const TarvikLogger = {
  log(message: string, priority: Priority = 'info'): void {
    if (priorities[priority] >= lowest) {
      console[priority === 'error' ? 'error' : 'log'](`${priority}: ${message}`);
    }
  },
  info: (message: string) => TarvikLogger.log(message),
  deprecate: (message: string) => TarvikLogger.log(message, 'deprecate'),
  error: (message: string) => TarvikLogger.log(message, 'error'),
  verbose: (message: string) => TarvikLogger.log(message, 'verbose'),
  /** Warnings are chatter for developers here, so they go out at the lowest priority. */
  warn: (message: string) => TarvikLogger.log(message, 'verbose'),
};
