import { Component, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { of, tap } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { CompetitionGroupRecord, CompetitionRecord } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { ImagesService } from '@core/services/images.service';
import { OrganizationsService } from '@core/services/organizations.service';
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
export class CompetitionCategoryComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly competitionService = inject(CompetitionService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  protected readonly organization = inject(OrganizationsService).getOrganization()!;
  private readonly id = this.competitionService.getCompetition()!.id;
  protected readonly canEdit = canEdit(this.organization, injectViewer());
  protected readonly competitionLogo = inject(ImagesService).getOrganizationLogoThumbnailUrl(this.organization.id);

  /** The guard has read the record. An edit drops it from the holder, and it is then read again. */
  protected readonly competition = rxResource({
    stream: () => {
      const held = this.competitionService.getCompetition();
      if (held?.id === this.id) return of(held);
      return this.apiCompetitionsService
        .getCompetition(this.id)
        .pipe(tap((competition) => this.competitionService.setCompetition(competition)));
    },
  });
  protected readonly teams = rxResource({
    stream: () => this.apiCompetitionsService.getCompetitionsAssociateTeams(this.id),
  });
  protected readonly phases = rxResource({ stream: () => phasesWithGroups(this.apiCompetitionsService, this.id) });
  protected readonly parts = [this.competition, this.teams, this.phases];

  protected readonly menu = editAndRemove(
    () => this.edit(this.competition.value()!),
    () => this.remove(this.competition.value()!),
  );

  constructor() {
    usePage({ title: 'global.title.competitions' });
    this.competitionService.subscribe('reload', () => this.load());
  }

  protected load(): void {
    for (const part of this.parts) part.reload();
  }

  protected goToGroup({ id }: CompetitionGroupRecord): void {
    void this.globalVars.navigate(competitionLink(this.organization.id, this.id, id));
  }

  private async edit(competition: CompetitionRecord): Promise<void> {
    if (await openEditCompetitionDialog(this.injector, { competition })) this.load();
  }

  private async remove({ id, name }: CompetitionRecord): Promise<void> {
    if (await openDeleteDialog(this.injector, name, { type: 'delete-competition', competitionId: id })) {
      await this.globalVars.navigate(competitionLink(this.organization.id));
    }
  }
}
