/*
 * An autocomplete field that searches venues while someone types and keeps a form control in step
 * with the choice. On start the control's id is copied into `storedId`, which loads the venue
 * whose name fills the box. Typing feeds `typed`, which drives a delayed search; choosing a result
 * updates the control and the shown venue together and ends the search.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { switchMap, timer } from 'rxjs';
import { ApiGameFieldService } from '@communications/api-game-field.service';
import { loaded } from '@core/loaded';
import type { Id, StadiumRecord } from '@core/records';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { StadiumBoxInfoComponent } from '../stadium-box-info.component';

/**
 * Shorter texts give the search undefined params, which leave it idle: no request and no "not
 * found" hint. Emptying `typed` ends a search in the same way.
 */
const shortestSearch = 3;
/**
 * In milliseconds. Each change of the text cancels the running stream along with its timer, so a
 * request leaves only after a pause this long.
 */
const typingPause = 250;

/** Finds one of the club's venues by name and writes its id into the control. A venue can be replaced, not removed. */
@Component({
  selector: 'app-stadium-search',
  imports: [FormFields, MatAutocomplete, MatAutocompleteTrigger, MatOption, SpinnerComponent, StadiumBoxInfoComponent],
  template: `
    <mat-form-field>
      <mat-label>{{ 'module.competition.add_stadium' | translate }}</mat-label>
      <input
        #box
        matInput
        [value]="name()"
        [placeholder]="'global.placeholder.search' | translate"
        [matAutocomplete]="list"
        (input)="typed.set(box.value)"
        (blur)="list.isOpen || showChosen(box)"
      />
      @if (search.isLoading()) {
        <app-spinner matSuffix size="inline" />
      }
      @if (search.error()) {
        <mat-hint>{{ 'global.state.load_failed' | translate }}</mat-hint>
      } @else if (search.hasValue() && !results().length) {
        <mat-hint>{{ 'global.table.not_found_messages.no_stadium' | translate }}</mat-hint>
      }
      <mat-autocomplete
        #list
        [displayWith]="nameOf"
        (optionSelected)="choose($event.option.value)"
        (closed)="box.matches(':focus') || showChosen(box)"
      >
        @for (stadium of results(); track stadium.id) {
          <mat-option [value]="stadium">
            <app-stadium-box-info [stadiumName]="stadium.name" [address]="stadium.address" />
          </mat-option>
        }
      </mat-autocomplete>
    </mat-form-field>
  `,
  styles: `
    :host {
      display: grid;
    }

    app-spinner {
      margin-inline: var(--space-3);
    }
  `,
})
export class StadiumSearchComponent implements OnInit {
  private readonly apiGameFieldService = inject(ApiGameFieldService);

  readonly control = input.required<FormControl<Id | null>>();

  /**
   * Stays undefined for a game without a venue, so nothing is requested.
   */
  private readonly storedId = signal<Id | undefined>(undefined);
  private readonly stored = rxResource({
    params: this.storedId,
    stream: ({ params }) => this.apiGameFieldService.getStadium(params),
  });
  protected readonly name = computed(() => loaded(this.stored)?.name ?? '');

  protected readonly typed = signal('');
  protected readonly search = rxResource({
    params: () => (this.typed().length < shortestSearch ? undefined : this.typed()),
    stream: ({ params }) => timer(typingPause).pipe(switchMap(() => this.apiGameFieldService.getAllStadiums(params))),
  });
  protected readonly results = computed(() => loaded(this.search) ?? []);

  /**
   * A required input cannot be read before this hook. The id is taken once, so the control must
   * already hold the stored one.
   */
  ngOnInit(): void {
    this.storedId.set(this.control().value ?? undefined);
  }

  /**
   * Handed to the autocomplete as a bare function, so it must not use `this`. It gets null when no
   * option is selected.
   */
  protected nameOf(stadium: StadiumRecord | null): string {
    return stadium?.name ?? '';
  }

  protected choose(stadium: StadiumRecord): void {
    this.control().setValue(stadium.id);
    // Setting a value from code does not mark a control as dirty by itself.
    this.control().markAsDirty();
    // Puts the chosen record in place of the loaded one, so `name` follows without another
    // request.
    this.stored.set(stadium);
    this.typed.set('');
  }

  /** A search that was abandoned must not look like the venue that will be saved. */
  protected showChosen(box: HTMLInputElement): void {
    // Written to the element directly, because the `[value]` binding acts only when `name`
    // changes, and an abandoned search leaves it as it was.
    box.value = this.name();
    this.typed.set('');
  }
}
