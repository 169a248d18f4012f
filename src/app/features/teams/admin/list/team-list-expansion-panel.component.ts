/*
 * Fills the area under an opened row, taking the row from the table and the shared state and
 * actions from the TeamDesk that the list provides. Clicks stop at the host element, so using a
 * button or link in here does not also count as a click on the table around it. The picture's
 * address is derived from the row and follows it when it changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { SafePipe } from '@shared/text/safe.pipe';
import { TeamDesk } from './team-desk.service';
import type { TeamListRow } from './team-rows';

/** The panel under a team's row: its members, its image and its description. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'team-list-expansion-panel',
  imports: [AppLinkDirective, LazyLoadImageDirective, MatButton, SafePipe, TranslatePipe],
  templateUrl: './team-list-expansion-panel.component.html',
  styleUrl: './team-list-expansion-panel.component.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class TeamListExpansionPanelComponent {
  private readonly imagesService = inject(ImagesService);
  protected readonly desk = inject(TeamDesk);

  readonly rowData = input.required<TeamListRow>();

  /**
   * A template sees only members of its class, so the imported function is made one.
   */
  protected readonly fullNameOf = fullNameOf;
  protected readonly picture = computed(() => {
    const { id, imageId } = this.rowData();
    // Without an image the falsy imageId itself is returned and no address is built.
    return imageId && this.imagesService.getTeamUrlImageLarge(imageId, id);
  });
}
