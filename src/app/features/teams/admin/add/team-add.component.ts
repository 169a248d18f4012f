/*
 * Loads the seasons and sections, preselects those that the query parameters ask for, and lets the
 * user complete the form. On submit the chosen section is checked against a newly requested list,
 * then the team is created, and then the list opens with the same season and section. These steps
 * run in this order inside the submission helper, so a failure in one keeps the later ones from
 * running and is turned into a message.
 */
import { Component, effect, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { MatButton } from '@angular/material/button';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonForNew, seasonsResource } from '@communications/seasons-resource';
import { outcomeAt } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { checkChosen } from '@shared/forms/check-chosen';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/**
 * A conflict means that the name is taken; other failures get the general message.
 */
const creationErrors = {
  409: 'module.teams.name_taken',
  default: 'module.teams.not_created',
};

/** Creates a team in the season and section that the address names, then shows their list. */
@Component({
  selector: 'app-team-add',
  imports: [AppLinkDirective, FormActionsComponent, FormFields, LoadStateComponent, MatButton, SelectFieldComponent],
  templateUrl: './team-add.component.html',
  styles: `
    form {
      max-width: var(--form-width);
      margin-top: var(--space-4);
    }

    p {
      margin: var(--space-3) 0 var(--space-4);
    }
  `,
})
export default class TeamAddComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly injector = inject(Injector);

  protected readonly mayAddSections = inject(AuthService).isAdministrator();
  protected readonly seasons = seasonsResource();
  protected readonly sections = rxResource({ stream: () => this.apiSectionsService.getAllSections() });
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    description: [''],
    seasonId: ['', Validators.required],
    // The template makes it required, because a club with fewer than two sections has no such field.
    sectionId: [''],
  });
  protected readonly sending = submission(this.form);

  constructor() {
    // Taken from the snapshot once; either may be undefined, and then the effect below falls back.
    const { seasonId: wantedSeason, sectionId: wantedSection } = inject(ActivatedRoute).snapshot.queryParams;
    usePage({ title: 'global.title.new_team', backLink: true, customLink: null, bottomBar: false });
    // Runs again whenever one of the two lists changes, and then sets season and section anew over
    // what was chosen. Name and description are not part of the patch and stay.
    effect(() => {
      // Both lists must be there, because the values are patched together.
      if (!this.seasons.hasValue() || !this.sections.hasValue()) return;
      const sections = this.sections.value();
      // In the summer, the list that leads here still shows the former season.
      const season = seasonForNew(this.seasons.value(), wantedSeason);
      // A single section is taken whatever the address says, as there is no field to choose it
      // with. With two or more, only an id from the list counts: an unknown one finds nothing and
      // leaves the field empty, so the user has to choose.
      const section = sections.length === 1 ? sections[0] : sections.find(({ id }) => id === wantedSection);
      this.form.patchValue({ seasonId: season?.id ?? '', sectionId: section?.id ?? '' });
    });
  }

  protected async onSubmit(): Promise<void> {
    const team = this.form.getRawValue();
    // Built from the form and not from the address, so the list opens where the team was created,
    // even if the user changed the preselection.
    const queryParams: Record<string, Id> = { sectionId: team.sectionId, seasonId: team.seasonId };
    // Prepared before the request for the case that no answer comes: it points to the list where
    // the user can see whether the team exists.
    const unanswered = outcomeAt(`/admin/teams/list?${new URLSearchParams(queryParams)}`);
    await this.sending.run(
      async () => {
        // Comes before the creation, since the section may have gone since the form was loaded.
        // Its result is not used, so only a rejection stops the team from being created.
        await checkChosen(this.injector, this.form.controls.sectionId, this.apiSectionsService.getAllSections(true));
        // Subscribing sends the request, and an error rejects the promise, so the navigation below
        // is reached only after a successful creation.
        await firstValueFrom(this.apiTeamsService.createTeam(team));
        await goOn(this.injector, '/admin/teams/list', { queryParams });
      },
      { ...creationErrors, unanswered },
    );
  }
}
