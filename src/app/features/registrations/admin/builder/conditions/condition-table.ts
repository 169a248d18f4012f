import { computed, signal } from '@angular/core';
import type { ConditionLink, Id } from '@core/records';

export interface ConditionOption {
  id: Id;
  description: string;
  disabled?: boolean;
}

export interface ConditionRow {
  /** The number of the row, not the id of a condition. */
  id: number;
  conditionId: Id | null;
  required: boolean;
}

/** The conditions that applicants of one registration are asked to accept. */
export class ConditionTable {
  private readonly clubConditions = signal<ConditionOption[]>([]);

  readonly rows = signal<ConditionRow[]>([]);
  /** False from a save that found an empty row until the user turns to a row again. */
  readonly isComplete = signal(true);
  /** A condition that a row holds cannot be chosen in another. */
  readonly options = computed(() =>
    this.clubConditions().map(({ id, description, disabled }) => ({
      id,
      description,
      disabled: !!disabled || this.rows().some(({ conditionId }) => conditionId === id),
    })),
  );

  constructor(clubConditions: ConditionOption[], stored: (ConditionOption & { required?: boolean })[]) {
    const unlisted = stored.filter(({ id }) => !clubConditions.some((condition) => condition.id === id));
    this.clubConditions.set([...clubConditions, ...unlisted]);
    this.rows.set(stored.map(({ id, required }, index) => ({ id: index, conditionId: id, required: !!required })));
  }

  /** Returns a table with the same conditions on offer. */
  withLinks(links: readonly { id: Id; required: boolean }[]): ConditionTable {
    return new ConditionTable(
      this.clubConditions(),
      links.map((link) => ({ description: '', ...link })),
    );
  }

  descriptionOf({ conditionId }: ConditionRow): string {
    return this.clubConditions().find(({ id }) => id === conditionId)?.description ?? '';
  }

  addCheckForm(): void {
    this.rows.update((rows) => [...rows, { id: (rows.at(-1)?.id ?? -1) + 1, conditionId: null, required: false }]);
  }

  /** Puts a condition that was just created among the options and into the row. */
  addNewCheckForm(row: ConditionRow, condition: ConditionOption): void {
    this.clubConditions.update((conditions) => [...conditions, condition]);
    this.change(row, { conditionId: condition.id });
  }

  change({ id }: ConditionRow, changes: Partial<ConditionRow>): void {
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...changes } : row)));
  }

  remove({ id }: ConditionRow): void {
    this.rows.update((rows) => rows.filter((row) => row.id !== id));
    if (!this.isComplete()) this.check();
  }

  /** Returns whether every row has its condition. */
  check(): boolean {
    this.isComplete.set(this.rows().every(({ conditionId }) => conditionId !== null));
    return this.isComplete();
  }

  /** One link for each condition, mandatory if any of its rows is. */
  links(): ConditionLink[] {
    const links = new Map<Id, boolean>();
    for (const { conditionId, required } of this.rows()) {
      if (conditionId !== null) links.set(conditionId, required || !!links.get(conditionId));
    }
    return [...links].map(([inscriptionCheckFormId, required]) => ({ inscriptionCheckFormId, required }));
  }
}
