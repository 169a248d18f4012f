/*
 * Shows a list of registrations that can be dragged into another order or removed one by one. Both
 * actions put a new array into the two-way model, so the parent that bound it receives the change.
 */
import { Component, model } from '@angular/core';
import { IconButtonComponent } from '@shared/icon-button.component';
import { Sortable, withMove } from '@shared/ordering/sortable';
import type { RegistrationName } from '../../stored-registration';

/** Child registrations in the order in which applicants see them. */
@Component({
  selector: 'app-child-list',
  imports: [IconButtonComponent, Sortable],
  template: `
    <ul class="plain" appSortable (moved)="children.set(withMove(children(), $event))">
      @for (child of children(); track child.id) {
        <li class="line" cdkDrag>
          <app-drag-handle [index]="$index" [name]="child.title" />
          <span class="grow">{{ child.title }}</span>
          <app-icon-button [subject]="child.title" (click)="remove(child)" />
        </li>
      }
    </ul>
  `,
  styleUrl: '../../widgets/stack.scss',
  styles: `
    li {
      padding-block: var(--space-1);
      border-bottom: 1px solid var(--line);
    }
  `,
})
export class ChildListComponent {
  readonly children = model.required<RegistrationName[]>();

  /**
   * A template can reach only members of its class, so the imported function is exposed here.
   */
  protected readonly withMove = withMove;

  /**
   * Matches by id rather than by identity, so an equal copy of the child works too.
   */
  protected remove(child: RegistrationName): void {
    this.children.update((children) => children.filter(({ id }) => id !== child.id));
  }
}
