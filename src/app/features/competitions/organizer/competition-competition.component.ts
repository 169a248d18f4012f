/*
 * Shows one organizer with its scoring rules and the competitions of a chosen season, and lets
 * those with the right edit it. The seasons supply a default choice, the chosen season drives the
 * request for competitions, and their records are mapped to table rows. The viewer's rights decide
 * whether the table has its actions column and whether the request is limited to the viewer's
 * club. Once a dialog has closed with success, its handler moves the season selection or leaves
 * the page.
 */
import { Component, computed, inject, Injector, linkedSignal } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { seasonsResource } from '@communications/seasons-resource';
import { withScheme } from '@core/addresses';
import { followingResource } from '@core/requests/following-resource';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { competitionLink } from '../competition-links';
import { openAddCompetitionDialog, openDeleteDialog, openEditOrganizationDialog } from '../open-dialogs';
import { canEdit, injectViewer, isOwner } from '../organizer-rights';
import { BoxComponent } from '../ui/box.component';
import { BreadcrumbsComponent } from '../ui/breadcrumbs.component';
import { editAndRemove } from '../ui/edit-and-remove';
import { injectOrganizer } from '../viewed-records';
import { competitionRow, competitionsTable } from './competitions-table';
import type { CompetitionRow } from './competitions-table';
import { ScoringRulesComponent } from './scoring-rules.component';

/** The page of an organizer: its data, its scoring rules and its competitions of one season. */
@Component({
  selector: 'app-competition-competition',
  imports: [
    AppLinkDirective,
    BoxComponent,
    BreadcrumbsComponent,
    FormFields,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatOption,
    MatSelect,
    RowMenuComponent,
    ScoringRulesComponent,
    ZaldekTableComponent,
  ],
  templateUrl: './competition-competition.component.html',
  styleUrl: '../ui/page.scss',
})
export default class CompetitionCompetitionComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly imagesService = inject(ImagesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  /**
   * A plain snapshot taken at construction. The computed rights below therefore follow changes of
   * the organizer, not of the viewer.
   */
  private readonly viewer = injectViewer();

  protected readonly organization = injectOrganizer();
  /**
   * Read once, so this page instance stays tied to the organizer it was created for, while the
   * name and web address follow the signal.
   */
  private readonly id = this.organization().id;
  protected readonly canEdit = computed(() => canEdit(this.organization(), this.viewer));
  protected readonly website = computed(() => withScheme(this.organization().url ?? ''));
  protected readonly shownWebsite = computed(() => this.website().replace(/^https?:\/\/|\/$/g, ''));
  protected readonly organizerLogo = computed(() => this.imagesService.getOrganizationLogoThumbnailUrl(this.id));
  protected readonly menu = editAndRemove(
    () => this.editOrganization(),
    () => this.removeOrganization(),
  );

  /** A rule can be deleted once no competition uses it. */
  protected readonly rules = followingResource(['competition'], {
    stream: () => this.apiOrganizationsService.getOrganizationRules(this.id),
  });
  protected readonly seasons = seasonsResource();
  /**
   * Undefined means the seasons are not there yet. Once they are, a list without a shown season
   * gives '-1', which is truthy and so passes the check in `params` below.
   */
  private readonly shownSeason = computed(() =>
    this.seasons.hasValue() ? (this.seasons.value().shown?.id ?? '-1') : undefined,
  );
  /**
   * Starts from the default and takes the user's choice on top of it. A change of `shownSeason`
   * resets the choice.
   */
  protected readonly chosenSeason = linkedSignal(this.shownSeason);

  protected readonly competitions = followingResource(['competition'], {
    params: () => {
      // Ownership counts here, not the right to edit: a viewer from the owning club who is no
      // manager still gets `clubId: null`. A viewer of club 2 looking at a community organizer
      // sends '2'.
      const seesAllClubs = this.viewer.isSuper || isOwner(this.organization(), this.viewer);
      const season = this.chosenSeason();
      return season ? { season, clubId: seesAllClubs ? null : this.viewer.clubId } : undefined;
    },
    stream: ({ params }) =>
      this.apiCompetitionsService.getOrganizationCompetitions(this.id, params.clubId, params.season),
  });
  protected readonly settings = computed(() => competitionsTable(this.canEdit()));
  /**
   * Undefined while there is no value, which stays distinct from the empty list of a season
   * without competitions.
   */
  protected readonly rows = computed(() =>
    this.competitions.value()?.map((competition) => competitionRow(competition, (key) => this.translate.instant(key))),
  );

  constructor() {
    usePage({ title: 'global.title.competitions' });
  }

  /**
   * Needed because setting a season by hand detaches `chosenSeason` from the default until that
   * default changes.
   */
  protected returnToSeason(): void {
    this.chosenSeason.set(this.shownSeason());
  }

  protected goToCompetition({ id }: CompetitionRow): void {
    void this.globalVars.navigate(competitionLink(this.id, id));
  }

  protected async addCompetition(): Promise<void> {
    const added = await openAddCompetitionDialog(this.injector, { organizationId: this.id });
    // Shows the season of the new competition, which may differ from the one selected, so that the
    // new row can appear. A dismissed dialog leaves the selection alone.
    if (added) this.chosenSeason.set(added.seasonId);
  }

  private async editOrganization(): Promise<void> {
    if (await openEditOrganizationDialog(this.injector, { id: this.id })) this.returnToSeason();
  }

  private async removeOrganization(): Promise<void> {
    // `as const` keeps `type` a literal, which the compiler needs to match it to one kind of
    // removal.
    const removal = { type: 'delete-organization', organizationId: this.id } as const;
    if (await openDeleteDialog(this.injector, this.organization().name, removal)) {
      // The organizer this page shows no longer exists, so the page is left for the link without
      // ids.
      await this.globalVars.navigate(competitionLink());
    }
  }
}
