/*
 * Collects the choices for an import step by step, then asks for confirmation and sends a single
 * request. The later choices depend on the earlier ones: picking a section clears the outside team
 * and the name and starts a search, and picking an outside team proposes its name for the new one.
 * The code moves the stepper itself, after the choice has been written. Linking to an existing
 * team and creating a new one both end in importTeam, which emits a summary once the request has
 * succeeded.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatStep, MatStepper, MatStepperIcon } from '@angular/material/stepper';
import { map } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { outcomeAt } from '@core/requests/api-error';
import type { PhantomTeamRecord, SeasonRecord, SportSectionRecord, TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { plainText } from '@shared/text/plain-text';
import { ChoiceListComponent } from './choice-list.component';
import { PhantomSearch } from './phantom-search';
import { SearchInputComponent } from './search-input.component';

export interface ImportSummary {
  section: string;
  phantomName: string;
  teamClubName: string;
  /** The team was linked to one of the club's, and not created. */
  vinculate: boolean;
}

const importErrors = { default: 'module.teams.import.messages.error', unanswered: outcomeAt('/admin/teams/list') };

/** Asks for a section, an outside team and its destination in the club, and imports it. */
@Component({
  selector: 'app-import-wizard',
  imports: [
    AlertsComponent,
    ChoiceListComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatRadioButton,
    MatRadioGroup,
    MatStep,
    MatStepper,
    MatStepperIcon,
    SearchInputComponent,
  ],
  templateUrl: './import-wizard.component.html',
  styles: `
    .form-stack {
      gap: var(--space-4);
      padding-top: var(--space-4);
    }

    @media (max-width: 599.98px) {
      :host ::ng-deep :is(.mat-horizontal-stepper-header, .mat-horizontal-content-container) {
        padding-inline: 0 !important;
      }
    }

    mat-radio-group {
      display: grid;
    }

    button {
      justify-self: start;
    }
  `,
})
export class ImportWizardComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly stepper = viewChild.required(MatStepper);

  readonly season = input.required<SeasonRecord>();
  readonly imported = output<ImportSummary>();

  protected readonly sectionText = signal('');
  /**
   * Without club data the list is empty instead of failing.
   */
  protected readonly sections = computed(() =>
    (this.clubsService.getClubData()?.section ?? []).filter(({ name }) => matches(name, this.sectionText())),
  );
  protected readonly section = signal<SportSectionRecord | null>(null);
  protected readonly texts = computed(() => ({ actualSeason: this.season().title, section: this.section()?.name }));

  protected readonly search = new PhantomSearch(this.apiTeamsService);
  /**
   * Set once the first page for a chosen section has arrived, and cleared when a section is chosen
   * again. A new search text leaves it alone.
   */
  protected readonly hasFirstPage = signal(false);
  /** Lets the first step retry its own failed request. */
  protected readonly firstPage = {
    isLoading: this.search.isLoading,
    error: this.search.error,
    // Goes through chooseSection and not through search.reload, because only the former moves on
    // to the second step after a success. A section is set by then, as no search starts without
    // one.
    reload: () => this.chooseSection(this.section()!),
  };
  protected readonly phantom = signal<PhantomTeamRecord | null>(null);
  /**
   * The latest text of the team search. chooseSection passes it on, so after a change of section
   * the new one is searched with the same text.
   */
  private teamText = '';

  protected readonly vinculate = signal(false);
  protected readonly form = new FormGroup({
    newName: new FormControl('', { nonNullable: true, validators: notBlank }),
  });
  protected readonly clubTeams = rxResource({
    // Undefined params keep the resource idle: the club's teams are requested only while linking
    // is chosen and a section is set, and again when the section's id changes.
    params: () => (this.vinculate() ? this.section()?.id : undefined),
    stream: ({ params: sectionId }) =>
      this.apiTeamsService
        .getClubTeams(this.season().id, undefined, 'all', sectionId)
        .pipe(map((entries) => entries.map(({ team }) => team))),
  });
  /** The search field is drawn anew, and empty, with each list. */
  protected readonly clubTeamText = linkedSignal({ source: this.clubTeams.status, computation: () => '' });
  protected readonly shownClubTeams = computed(() =>
    (this.clubTeams.value() ?? []).filter(({ editableName }) => matches(editableName, this.clubTeamText())),
  );
  protected readonly sending = submission(null, {
    // True once the name differs from the one choosePhantom filled in. Before a team is chosen
    // both sides are empty, as a nonNullable control resets to its initial '' and not to null.
    isChanged: () => this.form.value.newName !== (this.phantom()?.editableName ?? ''),
  });

  protected async chooseSection(section: SportSectionRecord): Promise<void> {
    this.section.set(section);
    this.phantom.set(null);
    this.form.reset();
    this.hasFirstPage.set(false);
    // start resolves to false if the request failed or a later search took its place, so after two
    // quick clicks on sections only the second can open the next step.
    if (await this.search.start(section.sportId, this.teamText)) this.showTeams();
  }

  protected searchTeams(text: string): void {
    this.teamText = text;
    // Not awaited, since a failure ends up in search.error and the step on screen stays the same.
    // A section must have been chosen before.
    void this.search.start(this.section()!.sportId, text);
  }

  /**
   * Steps count from 0, so 2 is the third one, where the destination is chosen.
   */
  protected choosePhantom(team: PhantomTeamRecord): void {
    this.phantom.set(team);
    this.form.setValue({ newName: team.editableName });
    this.goToStep(2);
  }

  /** Links the outside team to `clubTeam`, or without one creates a new team from it. */
  protected async importTeam(clubTeam?: TeamRecord): Promise<void> {
    // Section, team and name are read once, before the dialog opens, so that the request sends
    // exactly what the question named, even if a signal changes while the answer is awaited.
    const [section, phantom] = [this.section(), this.phantom()];
    // The typed name matters only for a new team, so an invalid form does not stop a link to an
    // existing one.
    if (!section || !phantom || this.sending.busy() || (!clubTeam && this.form.invalid)) return;
    const vinculate = !!clubTeam;
    const editableName = this.form.getRawValue().newName;
    // Serves the question first and the emitted summary later. teamClubName is the linked team's
    // name, or the typed one if a team is created.
    const params = { phantomName: phantom.editableName, teamClubName: clubTeam?.editableName ?? editableName };
    if (!(await openConfirmDialog(this.injector, { type: 'phantom-teams', vinculate, params }, 'modal-md'))) return;
    const request = {
      clubId: this.clubsService.getClubId(),
      entityTeamId: phantom.id,
      targetSectionId: section.id,
      ...(clubTeam ? { teamData: {}, clubTeamId: clubTeam.id } : { teamData: { editableName } }),
    };
    const send = () => this.apiTeamsService.importPhantomTeamIntoClub(request);
    if (await this.sending.run(send, importErrors)) {
      this.imported.emit({ ...params, section: section.name, vinculate });
    }
  }

  private showTeams(): void {
    this.hasFirstPage.set(true);
    this.goToStep(1);
  }

  /** The stepper moves on only after it has seen that the previous step is complete. */
  private goToStep(index: number): void {
    // Called from event handlers and after an await, outside an injection context, so
    // afterNextRender needs the injector passed in.
    afterNextRender(() => (this.stepper().selectedIndex = index), { injector: this.injector });
  }
}

/**
 * Both sides go through plainText, so they are compared in the same form, and the text may stand
 * anywhere in the name.
 */
function matches(name: string, text: string): boolean {
  return plainText(name).includes(plainText(text));
}
