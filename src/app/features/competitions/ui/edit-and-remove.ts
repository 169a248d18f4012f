import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';

/** Returns the menu that organizers, competitions and phases have in common. */
export const editAndRemove = (edit: () => unknown, remove: () => unknown): RowAction[] => [
  { text: 'global.button.edit', icon: 'fas fa-pen', run: edit },
  { text: 'global.button.remove', icon: 'fas fa-trash', danger: true, run: remove },
];
