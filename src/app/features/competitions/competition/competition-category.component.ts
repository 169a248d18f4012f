/*
 * Brings together what the page of one competition shows and the actions that lead away from it.
 * The organizer and the competition are signals of the viewed records, while the teams and the
 * phases are loaded here by the competition's id. The menu opens the dialogs for editing and
 * deleting, and links are built from the ids of the organizer, the competition and the group, in
 * that order.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { followingResource } from '@core/requests/following-resource';
import type { CompetitionGroupRecord, CompetitionRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { competitionLink } from '../competition-links';
import { CompetitionGameListComponent } from '../games/competition-game-list.component';
import { openDeleteDialog, openEditCompetitionDialog } from '../open-dialogs';
import { canEdit, injectViewer } from '../organizer-rights';
import { CompetitionPhasesListComponent } from '../phases/competition-phases-list.component';
import { phasesWithGroups } from '../phases/phases-with-groups';
import { CompetitionTeamsComponent } from '../teams/competition-teams.component';
import { BoxComponent } from '../ui/box.component';
import { BreadcrumbsComponent } from '../ui/breadcrumbs.component';
import { editAndRemove } from '../ui/edit-and-remove';
import { injectCompetition, injectOrganizer } from '../viewed-records';

/** The page of a competition: its data, teams, phases and games. */
@Component({
  selector: 'app-competition-category',
  imports: [
    BoxComponent,
    BreadcrumbsComponent,
    CompetitionGameListComponent,
    CompetitionPhasesListComponent,
    CompetitionTeamsComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
    RowMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-category.component.html',
  styleUrl: '../ui/page.scss',
})
export default class CompetitionCategoryComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * The dialogs are opened from event handlers, where inject() is not available, so they get this
   * injector.
   */
  private readonly injector = inject(Injector);

  private readonly imagesService = inject(ImagesService);
  private readonly viewer = injectViewer();

  protected readonly organization = injectOrganizer();
  protected readonly competition = injectCompetition();
  /**
   * Read once at creation, so the competition has to be there by then, and this instance stays
   * with that one. The loads, the edit dialog and the group links all rely on it.
   */
  private readonly id = this.competition().id;
  /**
   * The organizer is read as a signal, so the right to edit is worked out again when its record
   * changes.
   */
  protected readonly canEdit = computed(() => canEdit(this.organization(), this.viewer));
  protected readonly competitionLogo = computed(() =>
    this.imagesService.getOrganizationLogoThumbnailUrl(this.organization().id),
  );

  protected readonly teams = followingResource(['competition', 'team'], {
    stream: () => this.apiCompetitionsService.getCompetitionsAssociateTeams(this.id),
  });
  protected readonly phases = followingResource(['competition', 'team'], {
    stream: () => phasesWithGroups(this.apiCompetitionsService, this.id),
  });
  protected readonly parts = [this.teams, this.phases];

  /**
   * The competition is read when the entry is chosen and not when the menu is built, so the delete
   * dialog shows the current name.
   */
  protected readonly menu = editAndRemove(
    () => openEditCompetitionDialog(this.injector, { id: this.id }),
    () => this.remove(this.competition()),
  );

  constructor() {
    usePage({ title: 'global.title.competitions' });
  }

  protected goToGroup({ id }: CompetitionGroupRecord): void {
    // Organizer 7, competition 12 and group 3 give "/admin/competitions/7/12/3", which the
    // ":groupId" route takes.
    void this.globalVars.navigate(competitionLink(this.organization().id, this.id, id));
  }

  private async remove({ id, name }: CompetitionRecord): Promise<void> {
    // Without a confirmed deletion the user stays here. After one, the link holds the organizer's
    // id alone, since the page of the deleted competition has no record to show any more.
    if (await openDeleteDialog(this.injector, name, { type: 'delete-competition', competitionId: id })) {
      await this.globalVars.navigate(competitionLink(this.organization().id));
    }
  }
}
