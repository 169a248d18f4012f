import { Component, computed, inject } from '@angular/core';
import type { Sponsor, SponsorCategory } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { moved } from '@shared/ordering/tree';
import { SponsorDesk } from './sponsor-desk.service';

/** A category and a sponsor may have the same id, so a line's id is the path of its editor. */
interface Line {
  id: string;
  name: string;
  category?: SponsorCategory;
  sponsor?: Sponsor;
  children?: this[];
}

const lineOf = (category: SponsorCategory): Line => ({
  id: `category/edit/${category.id}`,
  name: category.name,
  category,
  children: category.children.map((sponsor) => ({ id: `edit/${sponsor.id}`, name: sponsor.name, sponsor })),
});

const categoryOf = ({ category, children = [] }: Line): SponsorCategory => ({
  ...category!,
  children: children.map(({ sponsor }) => sponsor!),
});

/** Puts the categories in order, and the sponsors within and between them. */
@Component({
  selector: 'app-sponsor-order',
  imports: [OrderTreeComponent],
  template: `
    <app-order-tree nesting="groups" [rows]="lines()" (reordered)="save($event)" (opened)="edit($event)">
      <ng-template #before let-line>
        @if (line.category) {
          <i class="fas fa-tag" aria-hidden="true"></i>
        }
      </ng-template>
    </app-order-tree>
  `,
})
export class SponsorOrderComponent {
  private readonly desk = inject(SponsorDesk);
  private readonly globalVars = inject(GlobalVars);

  protected readonly lines = computed(() => this.desk.tree().map(lineOf));

  protected save({ row, place }: Reordering<Line>): void {
    const move = (tree: SponsorCategory[]) => moved(tree.map(lineOf), row.id, place).map(categoryOf);
    void (row.category ? this.desk.reorderCategories(move) : this.desk.reorderSponsors(move));
  }

  protected edit({ id }: Line): void {
    void this.globalVars.navigate(`/admin/sponsor/${id}`);
  }
}
