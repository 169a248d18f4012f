/*
 * Offers section, season and competition as select fields, plus a link to add a team. The
 * component holds no choice of its own: it shows the one it is given and emits only the fields
 * that change, which the parent merges and passes back. A new season also emits the "all"
 * competition, so a competition picked for the old season is not carried over. The section field
 * appears only when there are at least two sections.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { GlobalVars } from '@globals/globals.variable';
import type { CompetitionRecord, SeasonRecord, SportSectionRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { FormFields } from '@shared/forms/form-fields';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { all } from './team-groups';
import type { Choice } from './team-groups';

/** The selector's fields. On a phone they become items of the page's grid, with the season below the list. */
@Component({
  selector: 'app-team-choices',
  imports: [AppLinkDirective, FormFields, MatButton, MatOption, MatSelect],
  template: `
    @if (sections().length > 1) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'global.placeholder.section' | translate }}</mat-label>
        <mat-select [value]="choice().sectionId" (selectionChange)="changed.emit({ sectionId: $event.value })">
          @if (isClub || globalVars.isMobile()) {
            <mat-option [value]="all">{{ 'global.common.show_all' | translate }}</mat-option>
          }
          @for (section of sections(); track section.id) {
            <mat-option [value]="section.id">{{ section.name }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    }
    <mat-form-field class="season" subscriptSizing="dynamic">
      <mat-label>{{ 'global.placeholder.season' | translate }}</mat-label>
      <mat-select
        [value]="choice().seasonId"
        (selectionChange)="changed.emit({ seasonId: $event.value, competitionId: all })"
      >
        @for (season of seasons(); track season.id) {
          <mat-option [value]="season.id">{{ season.title }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
    @if (competitions(); as competitions) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'global.placeholder.category' | translate }}</mat-label>
        <mat-select [value]="choice().competitionId" (selectionChange)="changed.emit({ competitionId: $event.value })">
          <mat-option [value]="all">{{ 'global.common.all_a' | translate }}</mat-option>
          @for (competition of competitions; track competition.id) {
            <mat-option [value]="competition.id">{{ competition.name }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
    }
    @if (canCreate()) {
      <a matButton="filled" [appLink]="additionLink()">
        <i class="fas fa-plus" aria-hidden="true"></i>
        {{ 'module.teams.new_team' | translate }}
      </a>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-4);
    }

    mat-form-field {
      flex: 0 1 240px;
    }

    a {
      margin-left: auto;
    }

    @media (max-width: 959.98px) {
      :host {
        display: contents;
      }

      .season {
        order: 1;
      }
    }
  `,
})
export class TeamChoicesComponent {
  private readonly authService = inject(AuthService);
  protected readonly globalVars = inject(GlobalVars);

  /**
   * Required, so the parent can render this component only once a complete choice exists.
   */
  readonly choice = input.required<Choice>();
  readonly sections = input.required<SportSectionRecord[]>();
  readonly seasons = input.required<SeasonRecord[]>();
  /** Only an organization has them. */
  readonly competitions = input<CompetitionRecord[]>();
  /**
   * Carries a partial choice: picking section 3 emits { sectionId: '3' } and leaves the other
   * fields to the parent.
   */
  readonly changed = output<Partial<Choice>>();

  /**
   * Templates reach only members of the class, so the imported constant is repeated here.
   */
  protected readonly all = all;
  protected readonly isClub = inject(ClubsService).isType(['CLB']);
  /**
   * Leaves out the section when all are chosen, because "-1" is the id of no single section.
   * Season 7 with section 3 gives "?seasonId=7&sectionId=3", and season 7 with all sections gives
   * "?seasonId=7".
   */
  protected readonly additionLink = computed(() => {
    const { seasonId, sectionId } = this.choice();
    return `/admin/teams/add?seasonId=${seasonId}${sectionId === all ? '' : `&sectionId=${sectionId}`}`;
  });
  /**
   * Needs all three conditions: a club of this type, an administrator and a screen that is not
   * mobile.
   */
  protected readonly canCreate = computed(
    () => this.isClub && this.authService.isAdministrator() && !this.globalVars.isMobile(),
  );
}
