/*
 * Shows the desk's categories and sponsors as one tree of lines. A move goes to the desk, which
 * writes the new order into its tree, and the lines are computed from there, so no order is kept
 * here.
 */
import { Component, computed, inject } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { SponsorDesk } from './sponsor-desk.service';
import { lineOf } from './sponsor-line';
import type { SponsorLine } from './sponsor-line';

/** Puts the categories in order, and the sponsors within and between them. */
@Component({
  selector: 'app-sponsor-order',
  imports: [OrderTreeComponent],
  template: `
    <app-order-tree nesting="groups" [rows]="lines()" (reordered)="desk.reorder($event)" (opened)="edit($event)">
      <ng-template #before let-line>
        @if (line.category) {
          <i class="fas fa-tag" aria-hidden="true"></i>
        }
      </ng-template>
    </app-order-tree>
  `,
})
export class SponsorOrderComponent {
  protected readonly desk = inject(SponsorDesk);
  private readonly globalVars = inject(GlobalVars);

  protected readonly lines = computed(() => this.desk.tree().map(lineOf));

  /**
   * The id is the end of the path: `category/edit/4` opens a category, `edit/4` a sponsor.
   */
  protected edit({ id }: SponsorLine): void {
    void this.globalVars.navigate(`/admin/sponsor/${id}`);
  }
}
