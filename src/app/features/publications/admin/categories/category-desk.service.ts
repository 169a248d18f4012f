import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showFailure } from '@shared/feedback/attempt';
import { CategoryDialogComponent } from './category-dialog.component';
import { categoryRow, findRow, moved, orderOf, without, withVisibility } from './category-tree';
import type { Place } from './category-tree';

/** The categories listed, and what can be done with them. The page provides it to its table and its order view. */
@Injectable()
export class CategoryDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  /** Orders are sent one after the other, so that the last one counts. */
  private ordering: Promise<unknown> = Promise.resolve();

  /** The language in which the categories are listed. They are always edited in the one in use. */
  readonly languageId = linkedSignal(() => this.clubsService.getLanguageInUse()?.id);

  readonly categories = rxResource({
    params: () => ({ id: this.languageId() }),
    stream: ({ params: { id } }) => {
      const language = this.clubsService.getClubLanguages().find((entry) => entry.id === id);
      return this.apiPublicationsService.clubCategories('all', true, language?.language.code.toLowerCase(), id);
    },
  });
  readonly tree = linkedSignal(() => (this.categories.hasValue() ? this.categories.value().map(categoryRow) : []));

  async add(): Promise<void> {
    if (await CategoryDialogComponent.open(this.injector)) this.reload();
  }

  async edit(id: Id): Promise<void> {
    const category = await firstValueFrom(this.apiPublicationsService.searchCategory({ id })).catch(() =>
      showFailure(this.injector, 'global.state.load_failed'),
    );
    if (category && (await CategoryDialogComponent.open(this.injector, category))) this.reload();
  }

  async setVisible(id: Id, show: boolean): Promise<void> {
    const saving = this.apiPublicationsService.updateCategory(id, { active: show });
    if (await attempt(this.injector, saving)) this.showVisible([id], show);
  }

  async remove(id: Id): Promise<void> {
    const user = findRow(this.tree(), id)?.name;
    if (!(await openConfirmDialog(this.injector, { type: 'delete-categories', user }))) return;
    if (await attempt(this.injector, this.apiPublicationsService.deleteCategory(id))) this.drop([id]);
  }

  showVisible(ids: readonly Id[], show: boolean): void {
    this.tree.update((tree) => withVisibility(tree, ids, show));
  }

  drop(ids: readonly Id[]): void {
    this.tree.update((tree) => without(tree, ids));
  }

  /** Shows the new order at once. What the platform refuses gives way to the order that it has. */
  move(id: Id, place: Place): void {
    const tree = moved(this.tree(), id, place);
    this.tree.set(tree);
    this.ordering = this.ordering.then(async () => {
      const saving = this.apiPublicationsService.orderCategories({ categories: orderOf(tree) });
      if (!(await attempt(this.injector, saving)) && this.tree() === tree) this.categories.reload();
    });
  }

  private reload(): void {
    const inUse = this.clubsService.getLanguageInUse()?.id;
    if (this.languageId() === inUse) this.categories.reload();
    else this.languageId.set(inUse);
  }
}
