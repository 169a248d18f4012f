import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import { sumOf } from '@core/money';
import { openDialog } from '@shared/dialogs/open-dialog';
import { mergeList } from '@shared/forms/merge';
import { addedLine, droppedLine, editedLine, lacksSection, priced, showGroups, withId } from './purchase-lines';
import type { Books, LineEdit, Named, PurchaseLine, ValidationPurchaseGroup } from './purchase-lines';
import { RegistrationValidatePurchaseConfirmComponent } from './purchase-confirm.component';
import { RegistrationValidatePurchaseEditComponent } from './purchase-edit.component';
import type { PurchaseEditData } from './purchase-edit.component';

/** Holds the lines of the purchase step, and changes them through its dialogs. */
@Injectable()
export class PurchaseDesk {
  private readonly injector = inject(Injector);
  private books: Pick<Books, 'taxes' | 'sections'> = { taxes: [], sections: [] };
  /** The lines as the prices gave them. */
  private built: ValidationPurchaseGroup[] = [];

  readonly groups = signal<ValidationPurchaseGroup[]>([]);
  /** Null unless the grouped view is on. Its lines are copies, so its edits never reach the registrations' own. */
  readonly grouped = signal<PurchaseLine[] | null>(null);
  /** The lines of the view that is on. They are the ones that are added up and sent. */
  readonly lines = computed(() => this.grouped() ?? this.groups().flatMap(({ transactions }) => transactions));
  readonly total = computed(() => sumOf(this.lines().map(({ total }) => total)));

  /** Whoever only chooses another method keeps what they have edited. Other payments drop all edits. */
  load(groups: ValidationPurchaseGroup[], books: Books): void {
    const isSame = this.built.length > 0 && paymentsOf(this.built, 'concept') === paymentsOf(groups, 'concept');
    this.show(isSame ? this.withEdits(groups) : groups, books);
    this.built = groups;
  }

  /**
   * Takes over what has changed in the prices, but leaves what the office has edited. Returns false if there are other
   * payments than before, for which the methods must be chosen anew.
   */
  follow(present: ValidationPurchaseGroup[], books: Books): boolean {
    const grouped = this.grouped();
    if (paymentsOf(this.built, 'method') !== paymentsOf(present, 'method')) return false;
    const formerly = showGroups(this.groups(), this.books.sections);
    this.show(this.withEdits(present), books);
    this.built = present;
    this.grouped.update((lines) => lines && mergeList(formerly, grouped!, lines));
    return true;
  }

  changeTableView(groupTransactions: boolean): void {
    this.grouped.set(groupTransactions ? showGroups(this.groups(), this.books.sections) : null);
  }

  async add(group: ValidationPurchaseGroup): Promise<void> {
    const { sections, paymentMethods, seasonId } = group;
    const edit = await this.openEditor({ sections, paymentMethods, seasonId });
    if (!edit) return;
    const withLine = { ...group, transactions: [...group.transactions, addedLine(group, edit)] };
    this.groups.update((groups) => groups.map((other) => (other === group ? withLine : other)));
  }

  async edit(line: PurchaseLine): Promise<void> {
    const edit = await this.openEditor(line);
    if (edit) this.replace(editedLine(line, edit));
  }

  remove(line: PurchaseLine): void {
    this.replace(droppedLine(line));
  }

  /** Asks for one section per registration, and gives it to the lines that have none. Returns false if none is chosen. */
  async askForSections(): Promise<boolean> {
    const inscriptions = this.groups().filter(({ transactions }) => transactions.some(lacksSection));
    const sections = await openDialog<Named[]>(this.injector, RegistrationValidatePurchaseConfirmComponent, {
      inscriptions,
    });
    for (const [index, section] of sections?.entries() ?? []) {
      for (const line of inscriptions[index].transactions) if (!line.section) this.replace({ ...line, section });
    }
    return !!sections;
  }

  private show(groups: ValidationPurchaseGroup[], books: Books): void {
    this.books = books;
    this.groups.set(groups);
    this.changeTableView(!!this.grouped());
  }

  private withEdits(present: readonly ValidationPurchaseGroup[]): ValidationPurchaseGroup[] {
    const edited = this.groups();
    return present.map((group, i) => {
      const { transactions: built } = this.built[i];
      const merged = mergeList(built, edited[i].transactions, group.transactions);
      // The method that was chosen last counts, whatever the line had.
      const chosen = group.transactions.filter(({ id, method }) => method !== withId(built, id)?.method);
      return {
        ...group,
        transactions: merged.map((line) => priced({ ...line, method: withId(chosen, line.id)?.method ?? line.method })),
      };
    });
  }

  private openEditor(line: PurchaseEditData['line']): Promise<LineEdit | undefined> {
    const data: PurchaseEditData = { line, taxes: this.books.taxes };
    return openDialog<LineEdit>(this.injector, RegistrationValidatePurchaseEditComponent, data, { fillsPhone: true });
  }

  private replace(edited: PurchaseLine): void {
    const replaced = (lines: PurchaseLine[]) => lines.map((line) => (line.id === edited.id ? edited : line));
    if (edited.associatedTransactions) this.grouped.update((lines) => lines && replaced(lines));
    else
      this.groups.update((groups) => groups.map((group) => ({ ...group, transactions: replaced(group.transactions) })));
  }
}

const paymentsOf = (groups: readonly ValidationPurchaseGroup[], told: 'concept' | 'method') =>
  JSON.stringify(groups.map(({ transactions }) => transactions.map((line) => [line.id, line[told]])));
