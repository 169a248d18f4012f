/*
 * Draws the row above a calendar. The host projects its fields into it, and a button opens a menu
 * whose entries start the dialogs for a training or a game. Control leaves through these dialogs
 * and comes back only for a training: the season in the dialog's result is passed on through
 * `trained`. The component keeps no state of its own besides its inputs.
 */
import { Component, inject, Injector, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { saveMatch } from '@features/games/shared/open-dialogs';
import type { SelectChoice } from '@shared/forms/select-field.component';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { nameOfKind } from '../shared/entries';
import type { EntryKind } from '../shared/entries';
import { newTraining, openCalendarModal } from '../open-dialogs';

/**
 * Keeps the order of the given kinds. The kind itself serves as the id, so a chosen id can be
 * compared with an `EntryKind` directly.
 */
export const kindChoices = (kinds: readonly EntryKind[]): SelectChoice[] =>
  kinds.map((id) => ({ id, name: nameOfKind(id) }));

/** The row above a calendar: the screen's own selects, and the menu that creates trainings and games. */
@Component({
  selector: 'app-calendar-toolbar',
  imports: [MatButton, MatMenu, MatMenuItem, MenuTriggerDirective, TranslatePipe],
  template: `
    <div class="fields"><ng-content /></div>
    @if (canCreate()) {
      @let text = 'module.calendar.create_event' | translate;
      <button matButton="filled" [attr.aria-label]="text" [matMenuTriggerFor]="menu">
        <i class="fas fa-plus" aria-hidden="true"></i>
        <span>{{ text }}</span>
      </button>
      <mat-menu #menu>
        <button mat-menu-item (click)="createEvent()">{{ 'module.calendar.create_training' | translate }}</button>
        @if (withGames()) {
          <button mat-menu-item (click)="addGame()">{{ 'module.competition.add_match' | translate }}</button>
        }
      </mat-menu>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      justify-content: end;
      gap: 0 var(--space-3);
      margin-block: var(--space-3) var(--space-2);
    }

    .fields {
      display: grid;
      flex: 1 1 300px;
      grid-template-columns: repeat(auto-fit, minmax(150px, 1fr));
      gap: 0 var(--space-3);
      min-width: 0;
      max-width: 720px;
      margin-right: auto;
    }

    /* A round button leaves room for two fields beside it. */
    @media (width < 600px) {
      .fields {
        flex-basis: 0;
        grid-template-columns: 1fr 1fr;
      }

      .fields ::ng-deep > :last-child:nth-child(odd) {
        grid-column: 1 / -1;
      }

      /* Not the entries of its menu. */
      :host > button {
        width: 48px;
        min-width: 0;
        height: 48px;
        padding: 0;
        border-radius: 50%;
        font-size: var(--text-l);
      }

      span {
        display: none;
      }
    }
  `,
})
export class CalendarToolbarComponent {
  /**
   * The dialogs open on a click, when `inject` can no longer be called, so the injector is kept
   * from construction and handed to them.
   */
  private readonly injector = inject(Injector);

  /**
   * If this is false, the button and its whole menu are gone, and `withGames` has no effect. Both
   * are true unless the screen says otherwise.
   */
  readonly canCreate = input(true);
  readonly withGames = input(true);
  /** The team of new trainings. Without one, the editor asks for it. */
  readonly teamId = input<Id>();
  /** Emits the season of the team that has got a training. The calendar may be showing the teams of another one. */
  readonly trained = output<Id>();

  /**
   * Reads the team at the moment of the click, so a team selected since the toolbar was drawn
   * counts.
   */
  protected async createEvent(): Promise<void> {
    const result = await openCalendarModal(this.injector, newTraining(this.teamId()));
    // The result may be empty or of a shape without a season, so `in` has to come before the
    // access. Without a season id, nothing is emitted.
    if (result && 'seasonId' in result && result.seasonId) this.trained.emit(result.seasonId);
  }

  protected async addGame(): Promise<void> {
    // The outcome is dropped: a host that listens to `trained` hears nothing of a new game.
    await saveMatch(this.injector);
  }
}
