import type { MultipleSelectAction } from './table-settings';

/** Returns common actions on the selected rows. Each sends its own name as the key. */
export const selectionActions = (...keys: ('hide' | 'show' | 'remove' | 'move')[]): MultipleSelectAction[] =>
  keys.map((key) => ({ type: 'custom', text: `global.common.${key}`, broadcastKey: key }));
