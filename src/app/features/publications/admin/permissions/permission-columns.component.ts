/*
 * Presents a PlacedPermissions object handed in by its parent and derives the arrow between the
 * columns from the current selection. The placement state stays in that object, so the parent sees
 * the same changes.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { nameOf } from './permission-cell';
import type { PlacedPermissions } from './placed-permissions';

/** Shows the available permissions, and the columns of allowed and blocked ones. */
@Component({
  selector: 'app-permission-columns',
  imports: [IconButtonComponent, LabelPipe, MatIconButton, NgTemplateOutlet, TranslatePipe],
  templateUrl: './permission-columns.component.html',
  styleUrl: './permission-columns.component.scss',
})
export class PermissionColumnsComponent {
  readonly permissions = input.required<PlacedPermissions>();

  /**
   * Templates can only reach members of the component, so the imported function is exposed here.
   */
  protected readonly nameOf = nameOf;
  /** The direction in which the selected permissions would move. */
  protected readonly arrow = computed(() => {
    // The first entry is enough, because select never mixes columns. An allowed permission points
    // right, towards the blocked ones, a blocked one left, and an empty selection both ways.
    const [first] = this.permissions().selected();
    if (!first) return 'fa-arrows-left-right';
    return first.allow ? 'fa-arrow-right' : 'fa-arrow-left';
  });
}
